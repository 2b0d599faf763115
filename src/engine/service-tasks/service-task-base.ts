import { inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { filter, takeUntil } from 'rxjs';
import { isUuid } from '../../core/utility/values/uuid';
import type { CurrentActivity } from '../../state/oxel/activity.selectors';
import { InstanceState } from '../../state/oxel/instances';
import { FinishActivity } from '../../state/oxel/oxel-engine.actions';
import { selectInstance } from '../../state/oxel/oxel.selectors';
import type { TaskOutput } from '../../state/oxel/task-output';
import { betweenActions } from '../events/between-actions';
import { leadOn } from '../lead-on';

/**
 * An operation that workflows name. Each class is provided in 'root' and has one instance; screens may call its
 * operations too.
 */
export abstract class ServiceTaskBase {
  protected readonly store = inject(Store);

  /**
   * The workflow waits until the operation has finished its activity; one that fails leaves it waiting.
   *
   * @param guid the activity
   * @param parentGuid its process: the context of records and texts
   */
  abstract run(guid: string, parentGuid: string, task: CurrentActivity): Promise<void>;

  /** Goes on in the workflow. A screen that calls an operation has no activity to finish and gives no guid. */
  protected finishTask(guid: string, output?: TaskOutput): void {
    if (!isUuid(guid)) return;
    const isLeft = this.store.select(selectInstance(guid)).pipe(
      filter((activity) => activity?.state !== InstanceState.ACTIVE),
      betweenActions(),
    );
    leadOn(this.store, new FinishActivity(guid, output)).pipe(takeUntil(isLeft)).subscribe();
  }
}
