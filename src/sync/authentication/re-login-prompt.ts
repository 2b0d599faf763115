import { inject, Injectable } from '@angular/core';
import type { AlertOptions } from '@ionic/angular';
import { AlertService, type DismissDetail } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { AuthService } from './auth.service';

/** Asks for the password again when the server no longer knows the technician. */
@Injectable({ providedIn: 'root' })
export class ReLoginPrompt {
  private readonly alerts = inject(AlertService);
  private readonly localization = inject(LocalizationService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly auth = inject(AuthService);

  /** From the question until its answer has been tried at the server. */
  private isOpen = false;

  /** Does nothing while it is open. `loggedIn` runs once the server has accepted a password. */
  async open(loggedIn: () => void, isRepeat = false): Promise<void> {
    if (this.isOpen) return;
    this.isOpen = true;
    try {
      const options = await this.describe(isRepeat);
      await this.alerts.showAlertWithOptions(options, (detail) => void this.close(detail, loggedIn));
    } catch (error) {
      this.isOpen = false;
      throw error;
    }
  }

  private async close({ role, data }: DismissDetail, loggedIn: () => void): Promise<void> {
    const isLoggedIn = role === confirmed && (await this.logInAgain(data as Answer));
    this.isOpen = false;
    if (isLoggedIn) loggedIn();
    else if (role === confirmed) await this.open(loggedIn, true);
  }

  private async logInAgain({ values }: Answer): Promise<boolean> {
    const login = { url: this.appSettings.url, resourceId: values.ID, auth: values.Password };
    return (await this.auth.login(login)).success;
  }

  private async describe(isRepeat: boolean): Promise<AlertOptions> {
    const hasExpired = !isRepeat && (await this.auth.getUseSessions());
    const translate = (key: string) => this.localization.translate(key);
    return {
      header: translate(hasExpired ? 'global_auth_alert_session_title' : 'global_auth_alert_title'),
      message: translate('global_auth_alert_enterpassword'),
      inputs: [
        {
          name: 'ID',
          type: 'text',
          value: this.appSettings.activeResourceId,
          placeholder: translate('login_page_placeholder_user'),
          disabled: true,
        },
        {
          name: 'Password',
          type: 'password',
          placeholder: translate('login_page_placeholder_password'),
        },
      ],
      buttons: [
        { text: translate('global_label_button_cancel'), role: 'cancel', cssClass: 'secondary' },
        { text: translate('global_label_button_ok'), role: confirmed, id: 'authentication_alert_btn_ok' },
      ],
    };
  }
}

const confirmed = 'confirm';

interface Answer {
  readonly values: { readonly ID: string; readonly Password: string };
}
