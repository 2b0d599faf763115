import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { RequestQueueStatus } from '../../state/app/app-state.model';
import { SetRequestQueueStatus } from '../../state/app/app.actions';
import { selectQueueStatus } from '../../state/app/app.selectors';

/** The state of the queue as the screens see it. */
@Injectable({ providedIn: 'root' })
export class QueueStatusService {
  private readonly store = inject(Store);

  readonly selectStatus = this.store.select(selectQueueStatus);

  get status(): RequestQueueStatus {
    return this.store.selectSnapshot(selectQueueStatus);
  }

  set status(status: RequestQueueStatus) {
    this.store.dispatch(new SetRequestQueueStatus(status));
  }
}
