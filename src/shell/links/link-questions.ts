import { inject, Injectable, Injector } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { delay } from '../../core/utility/functions/functions';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { Drafts } from '../../storage/drafts/drafts';
import { AttachmentService } from '../../sync/attachments/attachment.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { DoLogoutService } from '../../tasks/device/connection/do-logout.service';

/** Milliseconds. A device that is beyond help may get its link all the same. */
const patienceWithDatabase = 1000;

/** What somebody has entered. The other drafts are notes, such as the numbers that the office has given. */
const kindsOfWork = ['records', 'typedValues', 'begunDeliveries'];

/** What is to be agreed to before a configuration link changes the device. */
@Injectable({ providedIn: 'root' })
export class LinkQuestions {
  private readonly alerts = inject(AlertService);
  private readonly localization = inject(LocalizationService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly drafts = inject(Drafts);
  private readonly injector = inject(Injector);

  /** What the user has not sent yet must reach the old server: only then may the new one be stored. */
  async askForLogout(address: string, isOtherServer: boolean): Promise<boolean> {
    const server = `${this.localization.translate('login_page_label_server')}: ${address}`;
    const losses = isOtherServer ? await this.lossesAtAnotherServer() : [];
    const details = [server, ...this.warningsOf(address), ...losses];
    if (!(await this.alerts.yesNo('logout_configlink_label', { details }))) return false;
    if (!(await this.injector.get(DoLogoutService).logout())) return false;
    await firstValueFrom(this.loginSubject.pipe(filter((isLoggedIn) => !isLoggedIn)));
    return true;
  }

  /** Any page can hold a link, and the next login sends the password to where it leads. */
  async askForServer(address: string): Promise<boolean> {
    const header = `${this.localization.translate('login_page_label_server')}?`;
    const details = [...this.warningsOf(address), ...(await this.lossesAtAnotherServer())];
    return this.alerts.yesNo(address, { header, noTranslation: true, details });
  }

  private warningsOf(address: string): string[] {
    const isSecure = address.startsWith('https://');
    return isSecure ? [] : [this.localization.translate('login_page_unsecure_connection_warning')];
  }

  /** What was half done here belongs to the server that the device has now. */
  private async lossesAtAnotherServer(): Promise<string[]> {
    const isAnythingLeft = await Promise.race([this.hasHalfDone(), delay(patienceWithDatabase)]);
    return isAnythingLeft ? [this.localization.translate('worker_journal_refresh_warning_text')] : [];
  }

  private async hasHalfDone(): Promise<boolean> {
    await this.drafts.ready;
    return this.drafts.hasAnyOf(kindsOfWork) || this.injector.get(AttachmentService).hasLeftFiles();
  }
}
