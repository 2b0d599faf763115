import { inject, Injectable } from '@angular/core';
import { SyncContext } from '../../../core/entities/sync-context';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { callHasChanged } from '../../../sync/answers/refused-state-texts';
import { ResponseService } from '../../../sync/answers/response.service';
import { DataService } from '../../../sync/data/data.service';
import { isAnswered, type QVResponse } from '../../../sync/transport/qv-response';
import { taskErrorDialog } from '../call-process/task-error-dialog';

/** Tells that a call of the pool can't be had. */
@Injectable({ providedIn: 'root' })
export class PoolRefusalsService {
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
}
