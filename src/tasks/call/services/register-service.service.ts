/*
 * Turns the service bookings of one call into registration requests and queues them. A run first
 * ends a timer on the call, then plans the bookings that are still merely planned afresh, reads
 * the groups again and makes at most one request for each. The unsent bookings hold what was
 * entered but not reported; they supply the amount and are settled for a booking as soon as its
 * request exists.
 */
import { inject, Injectable } from '@angular/core';
import type { SCService, SCService2Call, Task } from '../../../core/entities/entity-types';
import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import { isEmptyObject } from '../../../core/utility/records/records';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { WayBackService } from '../../../engine/service-tasks/way-back.service';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { selectEntityGroupsInProcessContext } from '../../../sync/data/select-entity-groups-in-process-context';
import { MobileRegisterServiceRequest } from '../../../sync/messages/calls/mobile-register-service';
import { type AddRequestData, RequestService } from '../../../sync/queue/request.service';
import { type BookedService, isRegistered, isReportedByAmount } from './bookings/booked-service';
import { UnsentBookingsService } from './bookings/unsent-bookings.service';
import { ServiceTimerService } from './timer/service-timer.service';

const pathToServices = ['Task', 'SCService2Call', 'SCService', 'SCServiceGroup'];

/** Reports the services that were done on the call. */
@Injectable({ providedIn: 'root' })
export class RegisterServiceService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly request = inject(RequestService);
  private readonly bookings = inject(UnsentBookingsService);
  private readonly timer = inject(ServiceTimerService);
  private readonly wayBack = inject(WayBackService);

  async run(guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    // The timer has to end first, because its seconds and its stop are entered into the booking
    // that is reported below. When the technician doesn't tell the end, nothing is reported and
    // the way back is taken.
    if (!(await this.timer.finishOnCall(parentGuid))) return this.wayBack.goBack(guid, parentGuid);
    const select = selectEntityGroupsInProcessContext(pathToServices, 'SCService2Call', parentGuid);
    await this.reportAndFinish(task, () => {
      for (const group of this.store.selectSnapshot(select)) this.planAnew(group);
      // Selected a second time because planning may have changed the bookings; the groups read
      // before it would still have the old start.
      const groups = this.store.selectSnapshot(select);
      const reports = groups.flatMap((group) => this.report(group));
      return reports.length ? this.request.addRequests(reports) : null;
    });
  }

  /** Nobody may have seen the services since he arrived. */
  private planAnew({ Task, SCService2Call, SCService }: EntityGroup): void {
    const booked = { SCService2Call, SCService } as Pick<BookedService, 'SCService2Call' | 'SCService'>;
    if (SCService && this.bookings.isPlanned(booked.SCService2Call.NR))
      this.bookings.plan(booked, Task as Task);
  }

  /** What is planned is reported as it was done; what was reported, only where something was entered since. */
  private report(group: EntityGroup): AddRequestData[] {
    const booking = group['SCService2Call'] as SCService2Call;
    const entered = this.bookings.entered(booking);
    const ActualAmount = this.bookings.amountOf(booking);
    // An amount of 0 yields no request, and neither does a registered 3 with nothing entered
    // since. Once 2 is entered over that 3, a request with 2 goes out.
    if (!ActualAmount || (isRegistered(booking) && isEmptyObject(entered))) return [];
    const reported = { ...booking, ActualAmount };
    const request = createRequest(
      group['Task'] as Task,
      reported,
      group['SCService'] as SCService | undefined,
    );
    const localChanges = this.entityData.update('SCService2Call', booking.NR, {
      ...entered,
      ActualAmount,
    });
    // Settled only after what was entered has been read and put into the local changes.
    this.bookings.settle(booking.NR);
    return [{ request, localChanges }];
  }
}

function createRequest(
  call: Task,
  booking: SCService2Call,
  service?: SCService,
): MobileRegisterServiceRequest {
  const { ActualAmount, DurationSeconds, Start, Stop } = booking;
  // Without a service record the number comes from the booking and ServiceID stays undefined. A
  // service that is reported by amount gets none of the three times.
  return new MobileRegisterServiceRequest({
    CallNr: call.Nr,
    CallID: call.Id,
    ServiceNr: service?.NR ?? booking.ServiceNr,
    ServiceID: service?.Id,
    Amount: ActualAmount,
    ...(!isReportedByAmount(service) && {
      Duration: DurationSeconds,
      Start,
      End: Stop,
    }),
  });
}
