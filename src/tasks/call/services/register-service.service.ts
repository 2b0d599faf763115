import { inject, Injectable } from '@angular/core';
import type { SCService, SCService2Call, Task } from '../../../core/entities/entity-types';
import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { selectEntityGroupsInProcessContext } from '../../../sync/data/select-entity-groups-in-process-context';
import { MobileRegisterServiceRequest } from '../../../sync/messages/calls/mobile-register-service';
import { serializeRequest } from '../../../sync/messages/request-body';
import { type AddRequestData, RequestService } from '../../../sync/queue/request.service';
import { isReportedByAmount } from './bookings/booked-service';
import { UnsentBookingsService } from './bookings/unsent-bookings.service';
import { findActiveTimer } from './timer/service-timer.service';

const pathToServices = ['Task', 'SCService2Call', 'SCService', 'SCServiceGroup'];

/** Reports the services that were done on the call. */
@Injectable({ providedIn: 'root' })
export class RegisterServiceService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly request = inject(RequestService);
  private readonly bookings = inject(UnsentBookingsService);

  async run(_guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    const select = selectEntityGroupsInProcessContext(pathToServices, 'SCService2Call', parentGuid);
    await this.reportAndFinish(task, () => {
      const groups = this.store.selectSnapshot(select);
      const reports = groups.flatMap((group) => this.report(group));
      const stored = reports.length ? this.request.addRequests(reports) : null;
      // A time that is still being measured will be reported once more.
      const running = this.entityData.getEntityFromGroups(groups.filter(findActiveTimer), 'SCService2Call');
      for (const booking of running) this.bookings.enterAgain(booking);
      return stored;
    });
  }

  private report(group: EntityGroup): AddRequestData[] {
    const booking = group['SCService2Call'] as SCService2Call;
    if (!booking.PlannedAmount) return [];
    const request = createRequest(
      group['Task'] as Task,
      booking,
      group['SCService'] as SCService | undefined,
    );
    if (this.isUnderWay(request, booking)) return [];
    const entered = findActiveTimer(group) ? {} : this.bookings.entered(booking);
    const localChanges = this.entityData.update('SCService2Call', booking.NR, {
      ...entered,
      ActualAmount: booking.PlannedAmount,
    });
    return [{ request, localChanges }];
  }

  /** What has changed since the latest waiting request is reported anew, also where an earlier one said the same. */
  private isUnderWay(request: MobileRegisterServiceRequest, { NR }: SCService2Call): boolean {
    const latest = this.request
      .getRequests()
      .findLast(({ item }) => NR in (item.localChanges['SCService2Call'] ?? {}));
    return latest?.item.body === serializeRequest(request);
  }
}

function createRequest(
  call: Task,
  booking: SCService2Call,
  service?: SCService,
): MobileRegisterServiceRequest {
  const { PlannedAmount, DurationSeconds, Start, Stop } = booking;
  return new MobileRegisterServiceRequest({
    CallNr: call.Nr,
    CallID: call.Id,
    ServiceNr: service?.NR ?? booking.ServiceNr,
    ServiceID: service?.Id,
    Amount: PlannedAmount,
    ...(!isReportedByAmount(service) && {
      Duration: DurationSeconds,
      Start,
      End: Stop,
    }),
  });
}
