import { inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { filter, takeUntil } from 'rxjs';
import { isUuid } from '../../core/utility/values/uuid';
import { betweenActions } from '../../state/between-actions';
import type { CurrentActivity } from '../../state/oxel/activity.selectors';
import { InstanceState } from '../../state/oxel/instances';
import { FinishActivity } from '../../state/oxel/oxel-engine.actions';
import { selectInstance } from '../../state/oxel/oxel.selectors';
import type { TaskOutput } from '../../state/oxel/task-output';
import { leadOn } from '../lead-on';
import { ReportedSteps } from './reported-steps';

/**
 * An operation that workflows name. Each class is provided in 'root' and has one instance; screens may call its
 * operations too.
 */
export abstract class ServiceTaskBase {
  protected readonly store = inject(Store);
  private readonly reportedSteps = inject(ReportedSteps);

  /**
   * The workflow waits until the operation has finished its activity; one that fails leaves it waiting.
   *
   * @param guid the activity
   * @param parentGuid its process: the context of records and texts
   */
  abstract run(guid: string, parentGuid: string, task: CurrentActivity): Promise<void>;

  /**
   * Reports and goes on in the workflow. `report` hands over all requests and changes of records in one go; a step that
   * was left meanwhile reports nothing.
   */
  protected async reportAndFinish(task: CurrentActivity, report: () => unknown): Promise<void> {
    if (await this.reportedSteps.report(task, report)) this.finishTask(task.guid);
  }

  /** An event has led on from the step, as one may while the technician is asked something. */
  protected isLeft(task: CurrentActivity): boolean {
    return this.reportedSteps.progressOf(task) !== 'under way';
  }

  /** Goes on in the workflow. A screen that calls an operation has no activity to finish and gives no guid. */
  finishTask(guid: string, output?: TaskOutput): void {
    if (!isUuid(guid)) return;
    const isLeft = this.store.select(selectInstance(guid)).pipe(
      filter((activity) => activity?.state !== InstanceState.ACTIVE),
      betweenActions(),
    );
    leadOn(this.store, new FinishActivity(guid, output)).pipe(takeUntil(isLeft)).subscribe();
  }
}
