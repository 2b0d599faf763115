import { inject, Injectable } from '@angular/core';
import { catchError, firstValueFrom, of, skip, skipWhile, timeout } from 'rxjs';
import { ShownScreen } from '../../../engine/hosting/shown-screen';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { LoadingSpinnerService } from '../../../platform/dialogs/loading-spinner.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { closeDialogsAndQuestions } from '../../../platform/overlays/close-dialogs';
import { Drafts } from '../../../storage/drafts/drafts';
import { describeSubject } from '../../../sync/answers/find-call';
import { nameOfRequest } from '../../../sync/answers/given-up-text';
import { AttachmentService } from '../../../sync/attachments/attachment.service';
import { LoginLogoutNavigationService } from '../../../sync/authentication/login-logout-navigation.service';
import { LoginSubject } from '../../../sync/authentication/login-subject';
import { WorkCompanions } from '../../../sync/authentication/work-companion';
import { DataService } from '../../../sync/data/data.service';
import { EnteredWork } from '../../../sync/data/entered-work';
import { RecordDrafts } from '../../../sync/data/record-drafts';
import { QueueStatusService } from '../../../sync/queue/queue-status.service';
import { RequestQueue } from '../../../sync/queue/request-queue';
import type { RequestQueueItem } from '../../../sync/queue/request-queue-item';

/** What a logout may cost the technician. Only he can agree to more than nothing. */
export type Loss =
  | 'nothing'
  /** What still waits for the server. */
  | 'unsent'
  /** And all that he has begun. */
  | 'everything';

const patiencePerRequest = 5000;

/** Ends the login, but never before the technician's work has reached the server. */
@Injectable({ providedIn: 'root' })
export class DoLogoutService extends ServiceTaskBase {
  private readonly queueStatus = inject(QueueStatusService);
  private readonly requestQueue = inject(RequestQueue);
  private readonly dataService = inject(DataService);
  private readonly drafts = inject(Drafts);
  private readonly attachments = inject(AttachmentService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly navigation = inject(LoginLogoutNavigationService);
  private readonly spinner = inject(LoadingSpinnerService);
  private readonly alerts = inject(AlertService);
  private readonly shownScreen = inject(ShownScreen);
  private readonly companions = inject(WorkCompanions);
  private readonly localization = inject(LocalizationService);
  private readonly enteredWork = inject(EnteredWork);
  private readonly recordDrafts = inject(RecordDrafts);

  async run(guid: string): Promise<void> {
    if (!(await this.logout())) this.finishTask(guid, { Success: false });
  }

  /** True when the technician is logged out. Unless he may lose it, his work is with the server first. */
  async logout(losing: Loss = 'nothing'): Promise<boolean> {
    const isReady = async () =>
      (await this.shownScreen.leave()) && (await this.mayGiveUpSteps()) && (await this.isReadyToLeave());
    if (losing === 'nothing' && !(await isReady())) return false;
    // Else it would look as if it had been sent.
    for (const callNr of this.enteredWork.callsToReport()) this.recordDrafts.discard(callNr, true);
    // Before the rest: what they still report is deleted with it.
    await closeDialogsAndQuestions();
    // While the device still knows which files are the server's: it may end at any moment.
    await this.attachments.leaveFiles();
    await this.dataService.deleteAll();
    await this.companions.forgetAll();
    this.loginSubject.next(false);
    this.navigation.logoutAndNavigateToLogin();
    // The screens are gone: none of them keeps it once more.
    if (losing === 'everything') await this.drafts.forgetOwn();
    // Brings back into the emptied stores what the workflow keeps for the next login.
    await this.dataService.reportAppStart();
    return true;
  }

  /** Nobody opens a call again that is done: what the next steps would have sent of it is lost when the technician says so. */
  private async mayGiveUpSteps(): Promise<boolean> {
    const lost = this.enteredWork.lossesOf('Task', this.enteredWork.callsToReport());
    return !lost.length || this.isLossMeant(lost);
  }

  /** Tells the technician what keeps him. */
  private async isReadyToLeave(): Promise<boolean> {
    const pending = await this.requestQueue.countPending();
    if (pending && !(await this.sendPending(pending))) {
      if (await this.isOnlyHeldUp()) return this.leaveWithout(this.requestQueue.setAside);
      await this.alerts.alert('logout_sending_pending_requests_failed', 'global_title_warning');
      return false;
    }
    if (this.isServerOutOfReach()) {
      // Only the server lets the technician in again, who may stand in the middle of a call.
      const header = this.localization.translate({ key: 'login_page_server_unreachable', Error: '' });
      if (!(await this.isLogoutMeant(header))) return false;
      // A break, say, may have ended by itself while the question was open.
      if (await this.requestQueue.countPending()) return this.isReadyToLeave();
    }
    return true;
  }

  /** The connection is not to blame. */
  private async isOnlyHeldUp(): Promise<boolean> {
    return (
      !this.isServerOutOfReach() && (await this.requestQueue.countPending()) === this.requestQueue.numOfHeldUp
    );
  }

  /** What the server fails to take is lost when the technician says so. What waited for it is sent first. */
  private async leaveWithout(lost: readonly RequestQueueItem[]): Promise<boolean> {
    if (!(await this.isLossMeant(lost.map((item) => this.describe(item))))) return false;
    this.requestQueue.giveUp(lost);
    return this.isReadyToLeave();
  }

  private describe(item: RequestQueueItem): string {
    const name = this.localization.translate(nameOfRequest(item));
    return [name, describeSubject(this.store, item)].filter(Boolean).join(' ');
  }

  /** With nothing left to send, it was the last synchronisation that failed. */
  private isServerOutOfReach(): boolean {
    return !navigator.onLine || this.queueStatus.status.latestRequestStatus === 'fail';
  }

  private isLossMeant(lost: readonly string[]): Promise<boolean> {
    const warning = this.localization.translate('worker_journal_refresh_warning_text');
    return this.isLogoutMeant(this.localization.translate('global_title_warning'), [warning, ...lost]);
  }

  private isLogoutMeant(header: string, details: readonly string[] = []): Promise<boolean> {
    const question = `${this.localization.translate('menu_label_logout')}?`;
    return this.alerts.yesNo(question, { header, noTranslation: true, details });
  }

  private async sendPending(pending: number): Promise<boolean> {
    const overlay = await this.spinner.showLoadingSpinner('logout_loading_pending_requests');
    try {
      const settled = this.waitUntilSettled(patiencePerRequest * pending);
      this.requestQueue.proceedQueueIfNecessary();
      await settled;
    } finally {
      await overlay.dismiss();
    }
    return (await this.requestQueue.countPending()) === 0;
  }

  /** What came of the last run doesn't count. Each sign of life from the queue begins the wait anew. */
  private waitUntilSettled(patience: number): Promise<unknown> {
    const run = this.queueStatus.selectStatus.pipe(
      skip(1),
      timeout({ each: patience }),
      skipWhile(({ latestRequestStatus }) => latestRequestStatus === 'proceed'),
      catchError(() => of(null)),
    );
    return firstValueFrom(run);
  }
}
