import { inject, Injectable } from '@angular/core';
import type { Task } from '../../../core/entities/entity-types';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { SyncContext } from '../../../core/entities/sync-context';
import { isDefined } from '../../../core/utility/values/type-tests';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import { selectProcessChain } from '../../../state/oxel/oxel.selectors';
import { ResponseService } from '../../../sync/answers/response.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { SyncContextService } from '../../../sync/data/sync-context.service';
import { MobileSetCallStateRequest } from '../../../sync/messages/calls/mobile-set-call-state';
import { RequestService } from '../../../sync/queue/request.service';
import { DeviceSenderService } from '../../../sync/resource/device-sender.service';
import { ChangeReportService } from '../../../work/reporting/change-report.service';
import { TimestampService } from '../../../work/reporting/timestamp.service';
import { type CallStateConfigs, CallStateQuestionsService } from './call-state-questions.service';

type CallStateMessage = ConstructorParameters<typeof MobileSetCallStateRequest>[0];

/** Moves the call to a new state: on the way, arrived, done. */
@Injectable({ providedIn: 'root' })
export class SetCallStateService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly sender = inject(DeviceSenderService);
  private readonly questions = inject(CallStateQuestionsService);
  private readonly timestamps = inject(TimestampService);
  private readonly syncContext = inject(SyncContextService);
  private readonly changes = inject(ChangeReportService);
  private readonly request = inject(RequestService);
  private readonly responseService = inject(ResponseService);

  async run(guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    const configs: CallStateConfigs = task.configs ?? {};
    const State = getNextState(configs);
    const call = this.getCurrentCall(parentGuid);
    const Sender = await this.sender.getDeviceSender(parentGuid);
    if (!Sender) throw new Error('SetCallState: engineer not found');
    const answers = await this.questions.ask(configs, State);
    const Timestamp = await this.timestamps.getCallTimestamp(call, parentGuid);
    await this.sendSetCallStateAndUpdate({ Sender, Timestamp, CallNr: call.Nr, State, ...answers }, call.Nr, {
      Status: State,
      ...(State === EnumTaskStatus.task_status_05_arrival && { TourArrival: Timestamp }),
    });
    this.finishTask(guid);
  }

  private getCurrentCall(processGuid: string): Task {
    // A call process that works on no call would find the first one of the tour.
    const callProcess = this.store
      .selectSnapshot(selectProcessChain(processGuid))
      .findLast(({ impl }) => impl === 'call-process');
    const hasCall = !callProcess || isDefined(callProcess.entityId);
    const call = hasCall && this.entityData.getActive({ parentGuid: processGuid }, 'Task');
    if (!call) throw new Error('SetCallState: call not found');
    return call;
  }

  private async sendSetCallStateAndUpdate(
    message: CallStateMessage,
    callNr: number,
    changes: Partial<Task>,
  ): Promise<void> {
    if (this.syncContext.getActiveSyncContext() === SyncContext.CallPool) {
      return this.takeOverFromPool(message, callNr, changes);
    }
    await this.changes.report(new MobileSetCallStateRequest(message), 'Task', callNr, changes);
  }

  /** Somebody else may have been faster: only the server's yes makes the call one's own. */
  private async takeOverFromPool(
    message: CallStateMessage,
    callNr: number,
    changes: Partial<Task>,
  ): Promise<void> {
    const request = new MobileSetCallStateRequest({ ...message, AllowRescheduling: false });
    const { meta } = await this.request.executeRequest(request);
    if (this.responseService.handleResponseError(meta, callNr)) {
      this.entityData.update('Task', callNr, changes);
    }
  }
}

/** Documents write the state as a number or as its text. */
export function getNextState({ State }: CallStateConfigs): EnumTaskStatus {
  const state = String(State ?? '').trim() ? Number(State) : NaN;
  if (!(state in EnumTaskStatus)) throw new Error('SetCallState: wrong call state configuration');
  return state;
}
