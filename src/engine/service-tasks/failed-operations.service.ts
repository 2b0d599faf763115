import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { AlertService } from '../../platform/dialogs/alert.service';
import { type CurrentActivity, selectOperations } from '../../state/oxel/activity.selectors';
import { WayBackService } from './way-back.service';

/** Nothing on the screen would say that an operation has failed: the workflow goes on waiting for it. */
@Injectable({ providedIn: 'root' })
export class FailedOperationsService {
  private readonly store = inject(Store);
  private readonly alerts = inject(AlertService);
  private readonly wayBack = inject(WayBackService);

  /** True when the technician wants it to be tried again. About a process that he has left he isn't asked. */
  async isWantedAgain(
    task: CurrentActivity,
    reason = 'update_call_service_general_error_message',
  ): Promise<boolean> {
    if (!this.isWaiting(task)) return false;
    const answer = await this.ask(reason, this.wayBack.exists(task.parentGuid));
    // An event may have led on while the question was open.
    if (!this.isWaiting(task)) return false;
    if (answer === 'back') this.wayBack.goBack(task.guid, task.parentGuid);
    return answer === 'again';
  }

  private isWaiting({ guid }: CurrentActivity): boolean {
    return this.store.selectSnapshot(selectOperations).some((waiting) => waiting.guid === guid);
  }

  private ask(reason: string, hasWayBack: boolean): Promise<string | undefined> {
    const wayOut = hasWayBack
      ? { text: 'global_back', role: 'back' }
      : { text: 'common_close', role: 'cancel' };
    return this.alerts.answerTo(reason, {
      header: 'global_title_warning',
      buttons: [wayOut, { text: 'global_label_button_try_again', role: 'again' }],
      backdropDismiss: false,
    });
  }
}
