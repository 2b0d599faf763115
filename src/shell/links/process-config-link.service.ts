import { inject, Injectable, Injector } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { delay, noop } from '../../core/utility/functions/functions';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { closeDialogs } from '../../platform/overlays/close-dialogs';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import type { ConfigLinkData } from '../../state/app/app.actions';
import type { Drafts } from '../../storage/drafts/drafts';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { Workplace } from '../workplace/workplace';
import { getObjectFromString, isConfigText, processConfigLinkData } from './config-link';

/** Milliseconds. A device that is beyond help may get its link all the same. */
const patienceWithDatabase = 1000;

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

  private readonly underWay = new Map<string, Promise<void>>();

  /** Any other text changes nothing. A link that is tapped twice is one; each other one has a question of its own. */
  processAppConfigString(text: string): Promise<void> {
    const known = this.underWay.get(text);
    if (known) return known;
    const processed = this.process(text).finally(() => this.underWay.delete(text));
    this.underWay.set(text, processed);
    this.settled = processed.catch(noop);
    return processed;
  }

  private async process(text: string): Promise<void> {
    if (!isConfigText(text)) return;
    const settings = processConfigLinkData(getObjectFromString(text));
    // Cut off on its way, such as by a mail program: it would clear the device and lead nowhere.
    if (!settings.Server) return this.logFile.writeLogMessage('a configuration link names no server');
    const isOtherServer = this.isOtherServer(settings);
    const question = this.questionBefore(settings, isOtherServer);
    if (question && !(await question)) return;
    // At once: the first page is drawn with them.
    this.appSettings.setSettings(settings);
    // The settings of the login would put back the address that they still show.
    await closeDialogs();
    await Promise.all([this.localization.setLanguage(settings.Locale), this.clearDevice(isOtherServer)]);
  }

  private isOtherServer({ URL }: ConfigLinkData): boolean {
    const { url } = this.appSettings;
    return url !== '' && whereTo(url) !== whereTo(URL);
  }

  private questionBefore({ URL }: ConfigLinkData, isOtherServer: boolean): Promise<boolean> | null {
    if (this.loginSubject.value) return this.askForLogout(URL, isOtherServer);
    return isOtherServer ? this.askForServer(URL) : null;
  }

  /** What the user has not sent yet must reach the old server: only then may the new one be stored. */
  private async askForLogout(url: string, isOtherServer: boolean): Promise<boolean> {
    const address = `${this.localization.translate('login_page_label_server')}: ${whereTo(url)}`;
    const losses = isOtherServer ? await this.lossesAtAnotherServer() : [];
    const details = [address, ...this.warningsOf(url), ...losses];
    if (!(await this.alerts.yesNo('logout_configlink_label', { details }))) return false;
    const { DoLogoutService } = await import('../../tasks/device/connection/do-logout.service');
    if (!(await this.injector.get(DoLogoutService).logout())) return false;
    await firstValueFrom(this.loginSubject.pipe(filter((isLoggedIn) => !isLoggedIn)));
    return true;
  }

  /** Any page can hold a link, and the next login sends the password to where it leads. */
  private async askForServer(url: string): Promise<boolean> {
    const header = `${this.localization.translate('login_page_label_server')}?`;
    const details = [...this.warningsOf(url), ...(await this.lossesAtAnotherServer())];
    return this.alerts.yesNo(whereTo(url), { header, noTranslation: true, details });
  }

  private warningsOf(url: string): string[] {
    const isSecure = url.startsWith('https://');
    return isSecure ? [] : [this.localization.translate('login_page_unsecure_connection_warning')];
  }

  /** What was half done here belongs to the server that the device has now. */
  private async lossesAtAnotherServer(): Promise<string[]> {
    const drafts = await this.loadDrafts();
    await Promise.race([drafts.ready, delay(patienceWithDatabase)]);
    return drafts.isEmpty ? [] : [this.localization.translate('worker_journal_refresh_warning_text')];
  }

  private async clearDevice(isOtherServer: boolean): Promise<void> {
    await this.workplace.open();
    const { DataService } = await import('../../sync/data/data.service');
    await this.injector.get(DataService).deleteAll(true);
    if (isOtherServer) await (await this.loadDrafts()).forgetAll();
  }

  private async loadDrafts(): Promise<Drafts> {
    const drafts = await import('../../storage/drafts/drafts');
    return this.injector.get(drafts.Drafts);
  }
}

/**
 * The address as the browser takes it: a login may have written the same one in another way, and in
 * "https://known@foreign" the first name is none.
 */
function whereTo(address: string): string {
  if (!URL.canParse(address)) return address;
  const { origin, pathname } = new URL(address);
  return origin + pathname.replace(/\/$/, '');
}
