import { inject, Injectable } from '@angular/core';
import { Actions, ofActionDispatched, Store } from '@ngxs/store';
import { type Observable, tap } from 'rxjs';
import { SyncContext } from '../../../core/entities/sync-context';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { closeDialogs } from '../../../platform/overlays/close-dialogs';
import { CancelProcess } from '../../../state/oxel/oxel-engine.actions';
import { selectActiveInstanceGuids } from '../../../state/oxel/oxel.selectors';
import { TaskRequestError } from '../../../sync/answers/request-error.actions';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { SyncContextService } from '../../../sync/data/sync-context.service';
import { WebServiceResultCode } from '../../../sync/messages/web-service-result-code';
import { taskErrorDialog } from './task-error-dialog';

/** Tells that the server refused what was reported of the call at hand. The technician can only leave the call. */
@Injectable({ providedIn: 'root' })
export class CallErrorHandler {
  private readonly store = inject(Store);
  private readonly actions = inject(Actions);
  private readonly alerts = inject(AlertService);
  private readonly entityData = inject(EntityDataService);
  private readonly syncContext = inject(SyncContextService);
  /** The request that was refused last: the queue sends it once more, which says nothing new. */
  private toldRequest?: string;

  handleErrors(processGuid: string): Observable<TaskRequestError> {
    return this.actions.pipe(
      ofActionDispatched(TaskRequestError),
      tap((error) => void this.showMessageAndHandleCallError(error, processGuid)),
    );
  }

  private async showMessageAndHandleCallError(error: TaskRequestError, processGuid: string): Promise<void> {
    const context = this.syncContext.getActiveSyncContext();
    const dialog = taskErrorDialog(Number(error.errCode), context);
    const isRepeated = error.requestGuid !== undefined && error.requestGuid === this.toldRequest;
    if (!dialog || isRepeated || !this.concernsCallAtHand(error, context)) return;
    this.toldRequest = error.requestGuid;
    await this.alerts.show(dialog.message, {
      header: dialog.header,
      backdropDismiss: false,
      buttons: [{ text: 'global_label_button_ok', role: 'cancel', handler: () => this.cancel(processGuid) }],
    });
  }

  /** Without a tour no call can be worked on, whichever it was about. */
  private concernsCallAtHand({ taskNr, errCode }: TaskRequestError, context: SyncContext): boolean {
    const isWithoutTour = Number(errCode) === WebServiceResultCode.KeineTourverfuegbar;
    return (
      (isWithoutTour && context === SyncContext.Default) ||
      this.entityData.getActiveId({}, 'Task') === Number(taskNr)
    );
  }

  /** Of two messages about a call the first has left it already: the second must not leave the tour as well. */
  private cancel(processGuid: string): void {
    const isInCall = this.store.selectSnapshot(selectActiveInstanceGuids).has(processGuid);
    if (!isInCall) return;
    void closeDialogs();
    this.store.dispatch(new CancelProcess());
  }
}
