import { ErrorHandler, inject, Injectable, Injector } from '@angular/core';
import { Store } from '@ngxs/store';
import { filter, map, merge, type Observable, startWith, switchMap, tap } from 'rxjs';
import { activeWhile } from '../../core/utility/functions/streams';
import { mistakeText, WorkflowMistakesService } from '../../expressions/services/workflow-mistakes.service';
import { AwaitedFileError, MissingFiles } from '../../platform/device/missing-files';
import {
  type CurrentActivity,
  selectCurrentServiceTask,
  selectOperations,
} from '../../state/oxel/activity.selectors';
import { FinishActivity } from '../../state/oxel/oxel-engine.actions';
import type { TaskOutput } from '../../state/oxel/task-output';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { Brake } from '../brake';
import { toTaskName } from '../definitions/task-name';
import { whileListed } from '../events/while-listed';
import { FailedOperationsService } from './failed-operations.service';
import { ReportedSteps } from './reported-steps';
import type { ServiceTaskBase } from './service-task-base';
import { SERVICE_TASK_MANIFESTS } from './service-task-manifest';
import { isSameRun } from './step-run';

/** More operations than any sound workflow has between two screens. */
const mostOperations = 500;

/** Runs the operations that a workflow waits for. */
@Injectable({ providedIn: 'root' })
export class ServiceTaskFactory {
  private readonly store = inject(Store);
  private readonly injector = inject(Injector);
  private readonly manifests = inject(SERVICE_TASK_MANIFESTS);
  private readonly loginSubject = inject(LoginSubject);
  private readonly missingFiles = inject(MissingFiles);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly reportedSteps = inject(ReportedSteps);
  private readonly reportedBefore = this.reportedSteps.load();

  private readonly brake = new Brake(mostOperations);

  /** When the activities began whose operations were run, by their guids. */
  private readonly begun = new Map<string, number>();

  registerServiceActionListener(): void {
    this.store
      .select(selectOperations)
      .pipe(
        map((tasks) => tasks.map((task) => ({ task, key: `${task.guid} ${Number(task.startTimestamp)}` }))),
        whileListed(({ task }) => this.follow(task)),
        activeWhile(this.loginSubject),
      )
      .subscribe();
  }

  async getServiceTaskByName(impl: string | undefined): Promise<ServiceTaskBase> {
    const name = toTaskName(impl);
    const manifest = this.manifests.find((entry) => entry.impl === name);
    if (!manifest) {
      this.injector.get(WorkflowMistakesService).tell(`there is no operation "${impl}"`);
      throw new Error(`unknown service task class ${impl}`);
    }
    const service = await this.missingFiles.fetch(name, manifest.loadService);
    const task = this.injector.get(service, null);
    if (!task) throw new Error(`not properly injected service ${impl}`);
    return task;
  }

  /** One that failed has another chance once the network is back, or the technician comes back to it. */
  private follow(task: CurrentActivity): Observable<unknown> {
    const comesBack = this.store
      .select(selectCurrentServiceTask)
      .pipe(filter((atHand) => atHand?.guid === task.guid));
    return this.brake
      .count()
      .turn()
      .pipe(
        switchMap(() => merge(this.missingFiles.askAgain, comesBack).pipe(startWith(undefined))),
        tap(() => void this.runOnce(task)),
      );
  }

  /**
   * The technician may turn to another line of work and come back while an operation is under way, or log out and in.
   * One that was taken back and is reached again begins anew, and one that failed has another chance.
   */
  private async runOnce(task: CurrentActivity): Promise<void> {
    const begin = Number(task.startTimestamp);
    if (this.begun.get(task.guid) === begin) return;
    this.begun.set(task.guid, begin);
    try {
      const service = await this.getServiceTaskByName(task.impl);
      const reported = await this.reportedBefore;
      if (reported.some((step) => isSameRun(step, task))) service.finishTask(task.guid);
      else await service.run(task.guid, task.parentGuid, task);
      // Whoever comes back to it is asked again.
      if (this.reportedSteps.progressOf(task) === 'left') this.begun.delete(task.guid);
    } catch (error) {
      await this.takeFailure(error, task);
    }
  }

  /** The workflow has no way on from what is done. Whoever goes back and comes again is told again. */
  async takeDeadEnd(task: CurrentActivity, output?: TaskOutput): Promise<void> {
    const isWantedAgain = await this.injector.get(FailedOperationsService).isWantedAgain(task, mistakeText);
    if (isWantedAgain) this.store.dispatch(new FinishActivity(task.guid, output));
    else this.begun.delete(task.guid);
  }

  private async takeFailure(error: unknown, task: CurrentActivity): Promise<void> {
    const isLost = !(error instanceof AwaitedFileError);
    this.injector.get(FileLogService).writeLogMessage(`operation ${task.id} failed`);
    this.errorHandler.handleError(error);
    const isWantedAgain = isLost && (await this.injector.get(FailedOperationsService).isWantedAgain(task));
    this.begun.delete(task.guid);
    if (isWantedAgain) await this.runOnce(task);
  }
}
