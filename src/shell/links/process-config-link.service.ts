import { inject, Injectable } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { AlertService } from '../../platform/dialogs/alert.service';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { DataService } from '../../sync/data/data.service';
import { DoLogoutService } from '../../tasks/service/connection/do-logout.service';
import { getObjectFromString, isConfigText, processConfigLinkData } from './config-link';

/** Sets up the application as a configuration link says. */
@Injectable({ providedIn: 'root' })
export class ProcessConfigLinkService {
  private readonly appSettings = inject(AppSettingsService);
  private readonly alerts = inject(AlertService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly dataService = inject(DataService);
  private readonly doLogout = inject(DoLogoutService);

  /** Any other text changes nothing. */
  async processAppConfigString(text: string): Promise<void> {
    if (!isConfigText(text)) return;
    if (this.loginSubject.value && !(await this.logoutIfWanted())) return;
    this.appSettings.setSettings(processConfigLinkData(getObjectFromString(text)));
    await this.dataService.deleteAll(true);
  }

  /** What the user has not sent yet must reach the old server: only then may the new one be stored. */
  private async logoutIfWanted(): Promise<boolean> {
    if (!(await this.alerts.yesNo('logout_configlink_label'))) return false;
    if (!(await this.doLogout.tryLogout(true))) return false;
    await firstValueFrom(this.loginSubject.pipe(filter((isLoggedIn) => !isLoggedIn)));
    return true;
  }
}
