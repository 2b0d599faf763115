import { inject, Injectable } from '@angular/core';
import type { Task } from '../../../core/entities/entity-types';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { SyncContext } from '../../../core/entities/sync-context';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { WayBackService } from '../../../engine/service-tasks/way-back.service';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import { DataService } from '../../../sync/data/data.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { SyncContextService } from '../../../sync/data/sync-context.service';
import { MobileSetCallStateRequest } from '../../../sync/messages/calls/mobile-set-call-state';
import { RequestService } from '../../../sync/queue/request.service';
import { DeviceSenderService } from '../../../sync/resource/device-sender.service';
import { ChangeReportService } from '../../../work/reporting/change-report.service';
import { TimestampService } from '../../../work/reporting/timestamp.service';
import { type CallStateConfigs, CallStateQuestionsService } from './call-state-questions.service';
import { PoolRefusalsService } from './pool-refusals.service';

type CallStateMessage = ConstructorParameters<typeof MobileSetCallStateRequest>[0];

/** Moves the call to a new state: on the way, arrived, done. */
@Injectable({ providedIn: 'root' })
export class SetCallStateService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly dataService = inject(DataService);
  private readonly sender = inject(DeviceSenderService);
  private readonly questions = inject(CallStateQuestionsService);
  private readonly timestamps = inject(TimestampService);
  private readonly syncContext = inject(SyncContextService);
  private readonly changes = inject(ChangeReportService);
  private readonly request = inject(RequestService);
  private readonly poolRefusals = inject(PoolRefusalsService);
  private readonly wayBack = inject(WayBackService);

  async run(_guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    const configs: CallStateConfigs = task.configs ?? {};
    const State = getNextState(configs);
    const call = this.getCurrentCall(parentGuid);
    if (!call && this.entityData.isTakenAway({ parentGuid }, 'Task')) return this.finishTask(task.guid);
    if (!call) throw new Error('SetCallState: call not found');
    const Sender = await this.sender.getDeviceSender(parentGuid);
    if (!Sender) throw new Error('SetCallState: engineer not found');
    const answers = await this.questions.ask(configs, State);
    const Timestamp = await this.timestamps.getCallTimestamp(call, parentGuid);
    const message = { Sender, Timestamp, CallNr: call.Nr, State, ...answers };
    const changes = {
      Status: State,
      ...(State === EnumTaskStatus.task_status_05_arrival && { TourArrival: Timestamp }),
    };
    if (this.syncContext.getContextOf({ guid: parentGuid }) === SyncContext.CallPool) {
      return this.takeOverFromPool(task, call.Nr, message, changes);
    }
    const request = new MobileSetCallStateRequest(message);
    await this.reportAndFinish(task, () => this.changes.report(request, 'Task', call.Nr, changes));
  }

  private getCurrentCall(parentGuid: string): Task | null {
    const isInPool = this.syncContext.getContextOf({ guid: parentGuid }) === SyncContext.CallPool;
    return isInPool ? this.getCallOfPool(parentGuid) : this.entityData.getActive({ parentGuid }, 'Task');
  }

  /** The pool isn't stored: after a restart in the middle of taking a call, only its number is known. */
  private getCallOfPool(parentGuid: string): Task | null {
    const nr = this.entityData.getMeantId({ parentGuid }, 'Task');
    return nr === null ? null : (this.entityData.getById('Task', nr) ?? { Nr: Number(nr) });
  }

  /** Somebody else may have been faster: only the server's yes makes the call one's own. */
  private async takeOverFromPool(
    task: CurrentActivity,
    callNr: number,
    message: CallStateMessage,
    changes: Partial<Task>,
  ): Promise<void> {
    if (this.isLeft(task)) return;
    const request = new MobileSetCallStateRequest({ ...message, AllowRescheduling: false });
    const { meta } = await this.request.executeRequest(request);
    if (!(await this.poolRefusals.isAccepted(meta))) return this.wayBack.goBack(task.guid, task.parentGuid);
    await this.reportAndFinish(task, () => {
      const call = this.entityData.updateAndGetById('Task', callNr, changes);
      return call && this.dataService.keepAsOwn(call);
    });
  }
}

/** Documents write the state as a number or as its text. */
export function getNextState({ State }: CallStateConfigs): EnumTaskStatus {
  const state = String(State ?? '').trim() ? Number(State) : NaN;
  if (!(state in EnumTaskStatus)) throw new Error('SetCallState: wrong call state configuration');
  return state;
}
