import { inject, Injectable, Injector } from '@angular/core';
import { Actions, Store } from '@ngxs/store';
import { distinct, filter } from 'rxjs';
import { WorkflowMistakesService } from '../expressions/services/workflow-mistakes.service';
import { selectOperations } from '../state/oxel/activity.selectors';
import { FinishActivity, StartRootProcess } from '../state/oxel/oxel-engine.actions';
import { isWorkflowMistake } from './operators/run/oxel-engine-error';
import { ServiceTaskFactory } from './service-tasks/service-task-factory';

/** Tells the technician that the workflow has no way on. The screen before it stays, and nothing on it would say so. */
@Injectable({ providedIn: 'root' })
export class DeadEndsService {
  private readonly actions = inject(Actions);
  private readonly store = inject(Store);
  private readonly injector = inject(Injector);
  private readonly mistakes = inject(WorkflowMistakesService);

  observe(): void {
    this.actions
      .pipe(
        filter(({ error }) => isWorkflowMistake(error)),
        // Behind operations and events the same action is tried again and again.
        distinct(({ action }) => action),
      )
      .subscribe(({ action, error }) => this.tell(action, error!));
  }

  /** Whoever stands at a screen can choose something else. An operation would wait for ever, and he with it. */
  private tell(action: object, { message }: Error): void {
    this.mistakes.tell(message);
    // The login has words of its own for a workflow that can't start.
    if (action instanceof StartRootProcess) return;
    const { guid, output } = action instanceof FinishActivity ? action : {};
    const operation = this.store.selectSnapshot(selectOperations).find((waiting) => waiting.guid === guid);
    if (operation) void this.injector.get(ServiceTaskFactory).takeDeadEnd(operation, output);
    else void this.mistakes.warn();
  }
}
