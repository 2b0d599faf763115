/*
 * Reports the remaining minutes of a call by adding a state request to the request service. The
 * call is found by its number and the active tour through the parent guid; the tour serves only as
 * a condition and is not part of the message. Sender and timestamp are fetched one after the other
 * before the request is built, and nothing here writes to the stored task.
 */
import { inject, Injectable } from '@angular/core';
import type { Task } from '../../../core/entities/entity-types';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { MobileSetCallStateRequest } from '../../../sync/messages/calls/mobile-set-call-state';
import { RequestService } from '../../../sync/queue/request.service';
import { DeviceSenderService } from '../../../sync/resource/device-sender.service';
import { TimestampService } from '../../../work/reporting/timestamp.service';

/** No state that a call can take: the message only brings the remaining time. */
const remainingTimeState = 12;

/** Tells the server how much longer a call will take, so that it can plan the rest of the tour anew. */
@Injectable({ providedIn: 'root' })
export class RemainingTimeService {
  private readonly entityData = inject(EntityDataService);
  private readonly sender = inject(DeviceSenderService);
  private readonly timestamps = inject(TimestampService);
  private readonly request = inject(RequestService);

  getActiveTask(parentGuid: string): Task | null {
    return this.entityData.getActive({ parentGuid }, 'Task');
  }

  async reportRemainingWorkTime(parentGuid: string, callNr: number, minutes: number): Promise<void> {
    const call = this.entityData.getById('Task', callNr);
    const tour = this.entityData.getActive({ parentGuid }, 'TourData');
    // With 0 minutes, an unknown call or no active tour this resolves without a request and
    // without an error, so the caller cannot tell the difference.
    if (minutes > 0 && call && tour) await this.sendRequest(parentGuid, call, minutes);
  }

  private async sendRequest(parentGuid: string, call: Task, Duration: number): Promise<void> {
    const Sender = await this.sender.getDeviceSender(parentGuid);
    // May wait for the technician, since the time can come from the date picker. Without a sender,
    // the request below leaves the property out instead of carrying it as undefined.
    const Timestamp = await this.timestamps.getTimestamp(call, parentGuid);
    const State = remainingTimeState;
    await this.request.addRequest(
      new MobileSetCallStateRequest({
        ...(Sender && { Sender }),
        Timestamp,
        CallNr: call.Nr,
        State,
        Duration,
      }),
    );
  }
}
