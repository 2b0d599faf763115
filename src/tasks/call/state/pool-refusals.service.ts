import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { filter, take } from 'rxjs';
import { SyncContext } from '../../../core/entities/sync-context';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { findActivities } from '../../../state/oxel/current-process';
import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import { findProcess } from '../../../state/oxel/instances';
import { CancelProcess, RollbackActivity } from '../../../state/oxel/oxel-engine.actions';
import { selectCurrentProcessGuid, selectInstances } from '../../../state/oxel/oxel.selectors';
import { callHasChanged } from '../../../sync/answers/refused-state-texts';
import { ResponseService } from '../../../sync/answers/response.service';
import { DataService } from '../../../sync/data/data.service';
import { isAnswered, type QVResponse } from '../../../sync/transport/qv-response';
import { taskErrorDialog } from '../call-process/task-error-dialog';

/** Tells that a call of the pool can't be had, and leads back to where it was chosen. */
@Injectable({ providedIn: 'root' })
export class PoolRefusalsService {
  private readonly store = inject(Store);
  private readonly alerts = inject(AlertService);
  private readonly responseService = inject(ResponseService);
  private readonly dataService = inject(DataService);

  /** When the server refuses, the technician knows why, and the pool is fetched anew. */
  async isAccepted(answer: QVResponse): Promise<boolean> {
    // Without the number of the call no screen tells the refusal a second time.
    if (this.responseService.handleResponseError(answer, null)) return true;
    if (answer.httpStatus === 200) {
      const { message, header } = taskErrorDialog(answer.result, SyncContext.CallPool) ?? callHasChanged;
      await this.alerts.alert(message, header);
      void this.dataService.sync();
    } else if (isAnswered(answer)) {
      // A missing answer or login has been told already, this has not.
      await this.alerts.alert('global_connection_error');
    }
    return false;
  }

  /** To the screen before, or out of a process that has none yet. */
  goBack(guid: string, processGuid: string): void {
    const instances = this.store.selectSnapshot(selectInstances);
    const completed = findProcess(instances, processGuid)?.completedActivityGuids ?? [];
    const hasScreen = findActivities(instances, completed).some(
      ({ $type }) => $type === BpmnElementType.UserTask,
    );
    if (hasScreen) this.store.dispatch(new RollbackActivity(guid));
    else this.leave(processGuid);
  }

  /** As soon as it is shown: while the server was asked, the technician may have turned to something else. */
  private leave(processGuid: string): void {
    this.store
      .select(selectCurrentProcessGuid())
      .pipe(
        filter((shown) => shown === processGuid),
        take(1),
      )
      .subscribe(() => this.store.dispatch(new CancelProcess()));
  }
}
