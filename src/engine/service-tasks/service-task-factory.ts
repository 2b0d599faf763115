import { ErrorHandler, inject, Injectable, Injector } from '@angular/core';
import { Store, type TypedSelector } from '@ngxs/store';
import { distinctUntilChanged } from 'rxjs';
import { activeWhile, filterTruthy } from '../../core/utility/functions/streams';
import { type CurrentActivity, selectCurrentServiceTask } from '../../state/oxel/activity.selectors';
import { selectCurrentOverlayServiceTask } from '../../state/oxel/overlay.selectors';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { toTaskName } from '../definitions/task-name';
import type { ServiceTaskBase } from './service-task-base';
import { SERVICE_TASK_MANIFESTS } from './service-task-manifest';

/** Runs the operation that a workflow waits for. */
@Injectable({ providedIn: 'root' })
export class ServiceTaskFactory {
  private readonly store = inject(Store);
  private readonly injector = inject(Injector);
  private readonly manifests = inject(SERVICE_TASK_MANIFESTS);
  private readonly loginSubject = inject(LoginSubject);
  private readonly errorHandler = inject(ErrorHandler);

  /** A process that a push message started has operations of its own beside those of the page below. */
  registerServiceActionListener(): void {
    this.runEach(selectCurrentServiceTask);
    this.runEach(selectCurrentOverlayServiceTask);
  }

  async getServiceTaskByName(impl: string | undefined): Promise<ServiceTaskBase> {
    const name = toTaskName(impl);
    const manifest = this.manifests.find((entry) => entry.impl === name);
    if (!manifest) throw new Error(`unknown service task class ${impl}`);
    const task = this.injector.get(await manifest.loadService(), null);
    if (!task) throw new Error(`not properly injected service ${impl}`);
    return task;
  }

  /**
   * Remembers the activity run last over a logout, so that none is run twice in a row. One that was taken back and is
   * reached again begins anew.
   */
  private runEach(selectTask: TypedSelector<CurrentActivity | null>): void {
    this.store
      .select(selectTask)
      .pipe(
        activeWhile(this.loginSubject),
        filterTruthy(),
        distinctUntilChanged(
          (previous, next) =>
            previous.guid === next.guid &&
            previous.startTimestamp?.getTime() === next.startTimestamp?.getTime(),
        ),
      )
      .subscribe((task) => {
        this.run(task).catch((error) => this.errorHandler.handleError(error));
      });
  }

  private async run(task: CurrentActivity): Promise<void> {
    const service = await this.getServiceTaskByName(task.impl);
    await service.run(task.guid, task.parentGuid, task);
  }
}
