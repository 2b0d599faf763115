import { inject, Injectable } from '@angular/core';
import type { AlertOptions } from '@ionic/angular';
import { AlertService, type DismissDetail } from '../../platform/dialogs/alert.service';
import { LocalizationService, type TranslatableText } from '../../platform/localisation/localization.service';
import { pageOfDay } from '../../platform/overlays/close-dialogs';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { type AuthLoginResult, AuthService } from './auth.service';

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
  async open(loggedIn: () => void, failed?: AuthLoginResult): Promise<void> {
    if (this.isOpen) return;
    this.isOpen = true;
    try {
      const options = await this.describe(failed);
      await this.alerts.showAlertWithOptions(options, (detail) => void this.close(detail, loggedIn));
    } catch (error) {
      this.isOpen = false;
      throw error;
    }
  }

  private async close({ role, data }: DismissDetail, loggedIn: () => void): Promise<void> {
    const login = role === confirmed ? await this.logInAgain(data as Answer) : null;
    this.isOpen = false;
    if (login?.success) loggedIn();
    else if (login) await this.open(loggedIn, login);
  }

  private logInAgain({ values }: Answer): Promise<AuthLoginResult> {
    return this.auth.login({ url: this.appSettings.url, resourceId: values.ID, auth: values.Password });
  }

  private async describe(failed: AuthLoginResult | undefined): Promise<AlertOptions> {
    const hasExpired = !failed && (await this.auth.getUseSessions());
    const translate = (key: string) => this.localization.translate(key);
    return {
      header: translate(hasExpired ? 'global_auth_alert_session_title' : 'global_auth_alert_title'),
      subHeader: failed && this.localization.translate(reasonOf(failed)),
      message: translate('global_auth_alert_enterpassword'),
      cssClass: pageOfDay,
      inputs: [
        {
          name: 'ID',
          type: 'text',
          label: translate('login_page_label_user'),
          value: this.appSettings.activeResourceId,
          placeholder: translate('login_page_placeholder_user'),
          disabled: true,
        },
        {
          name: 'Password',
          type: 'password',
          label: translate('login_page_label_password'),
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

function reasonOf({ httpStatus }: AuthLoginResult): TranslatableText {
  return httpStatus ? 'login_page_auth_warning' : { key: 'login_page_server_unreachable', Error: '' };
}

interface Answer {
  readonly values: { readonly ID: string; readonly Password: string };
}
