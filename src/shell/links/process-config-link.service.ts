import { inject, Injectable, Injector } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { noop } from '../../core/utility/functions/functions';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { closeDialogs } from '../../platform/overlays/close-dialogs';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { Workplace } from '../workplace/workplace';
import { getObjectFromString, isConfigText, processConfigLinkData } from './config-link';

/** Sets up the application as a configuration link says. */
@Injectable({ providedIn: 'root' })
export class ProcessConfigLinkService {
  private readonly appSettings = inject(AppSettingsService);
  private readonly alerts = inject(AlertService);
  private readonly localization = inject(LocalizationService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly workplace = inject(Workplace);
  private readonly logFile = inject(FileLogService);
  private readonly injector = inject(Injector);

  /** Done when the device is as the latest link wants it: a login before that would be cleared away with the rest. */
  settled: Promise<void> = Promise.resolve();

  private logout?: Promise<boolean>;

  /** Any other text changes nothing. */
  processAppConfigString(text: string): Promise<void> {
    const processed = this.process(text);
    this.settled = processed.catch(noop);
    return processed;
  }

  private async process(text: string): Promise<void> {
    if (!isConfigText(text)) return;
    const settings = processConfigLinkData(getObjectFromString(text));
    // Cut off on its way, such as by a mail program: it would clear the device and lead nowhere.
    if (!settings.Server) return this.logFile.writeLogMessage('a configuration link names no server');
    if (this.loginSubject.value && !(await this.logoutIfWanted())) return;
    // At once: the first page is drawn with them.
    this.appSettings.setSettings(settings);
    // The settings of the login would put back the address that they still show.
    await closeDialogs();
    await Promise.all([this.localization.setLanguage(settings.Locale), this.clearDevice()]);
  }

  /** A link that is tapped twice asks once. */
  private logoutIfWanted(): Promise<boolean> {
    this.logout ??= this.askForLogout().finally(() => (this.logout = undefined));
    return this.logout;
  }

  /** What the user has not sent yet must reach the old server: only then may the new one be stored. */
  private async askForLogout(): Promise<boolean> {
    if (!(await this.alerts.yesNo('logout_configlink_label'))) return false;
    const { DoLogoutService } = await import('../../tasks/device/connection/do-logout.service');
    if (!(await this.injector.get(DoLogoutService).tryLogout(true))) return false;
    await firstValueFrom(this.loginSubject.pipe(filter((isLoggedIn) => !isLoggedIn)));
    return true;
  }

  private async clearDevice(): Promise<void> {
    await this.workplace.open();
    const { DataService } = await import('../../sync/data/data.service');
    await this.injector.get(DataService).deleteAll(true);
  }
}
