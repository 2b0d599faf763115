import { inject, Injectable, Injector } from '@angular/core';
import { noop } from '../../core/utility/functions/functions';
import { serverAddress } from '../../core/utility/values/server-address';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { closeDialogs } from '../../platform/overlays/close-dialogs';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import type { ConfigLinkData } from '../../state/app/app.actions';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { Workplace } from '../workplace/workplace';
import { getObjectFromString, isConfigText, processConfigLinkData } from './config-link';

/** Sets up the application as a configuration link says. */
@Injectable({ providedIn: 'root' })
export class ProcessConfigLinkService {
  private readonly appSettings = inject(AppSettingsService);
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
    if (!(await this.isAgreedTo(settings))) return;
    const isOtherServer = this.isOtherServer(settings);
    // At once: the first page is drawn with them.
    this.appSettings.setSettings(settings);
    // The settings of the login would put back the address that they still show.
    await closeDialogs();
    await Promise.all([this.localization.setLanguage(settings.Locale), this.clearDevice(isOtherServer)]);
  }

  private async isAgreedTo(settings: ConfigLinkData): Promise<boolean> {
    const isOtherServer = this.isOtherServer(settings);
    if (!isOtherServer && !this.loginSubject.value) return true;
    if (!(await this.ask(settings, isOtherServer))) return false;
    // A login may have ended while the question was open: its work goes to the server it belongs to.
    return !this.loginSubject.value || this.isAgreedTo(settings);
  }

  private isOtherServer({ URL }: ConfigLinkData): boolean {
    const { url } = this.appSettings;
    return url !== '' && serverAddress(url) !== URL;
  }

  private async ask({ URL }: ConfigLinkData, isOtherServer: boolean): Promise<boolean> {
    const { LinkQuestions } = await import('./link-questions');
    const questions = this.injector.get(LinkQuestions);
    return this.loginSubject.value ? questions.askForLogout(URL, isOtherServer) : questions.askForServer(URL);
  }

  private async clearDevice(isOtherServer: boolean): Promise<void> {
    await this.workplace.open();
    const { DataService } = await import('../../sync/data/data.service');
    await this.injector.get(DataService).deleteAll(true);
    if (!isOtherServer) return;
    const [{ Drafts }, { AttachmentService }] = await Promise.all([
      import('../../storage/drafts/drafts'),
      import('../../sync/attachments/attachment.service'),
    ]);
    await this.injector.get(Drafts).forgetAll();
    await this.injector.get(AttachmentService).deleteAllFiles();
  }
}
