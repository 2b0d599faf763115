import { inject, Injectable } from '@angular/core';
import { parseIntOrNull } from '../../../core/utility/values/numbers';
import { FileLogService } from '../../../storage/log/file-log.service';
import { AnswerHandler } from '../../../sync/answers/answer-handler';
import { getLocalChangeNr } from '../../../sync/answers/local-change-numbers';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { RequestQueue } from '../../../sync/queue/request-queue';
import type { RequestResponse } from '../../../sync/queue/request-queue-item';
import { UnsentBookingsService } from './bookings/unsent-bookings.service';
import { ServiceTimerService } from './timer/service-timer.service';

/** Gives a service that was booked on this device the server's number, or takes it off the call. */
@Injectable({ providedIn: 'root' })
export class BookingAnswers extends AnswerHandler {
  private readonly entityData = inject(EntityDataService);
  private readonly queue = inject(RequestQueue);
  private readonly logFile = inject(FileLogService);
  private readonly unsent = inject(UnsentBookingsService);
  private readonly timer = inject(ServiceTimerService);

  handle({ request, response }: RequestResponse): void {
    const localNumber = getLocalChangeNr(request.localChanges, 'SCService2Call');
    const bookingNumber = parseIntOrNull(response.response?.['BookingNr']);
    if (!response.success || localNumber === null || localNumber >= 0 || bookingNumber === null) return;
    const booking = this.entityData.getById('SCService2Call', localNumber);
    if (!booking) {
      return this.logFile.writeLogMessage(`Locale SCService2Call with NR[${localNumber}] not found!`);
    }
    this.entityData.upsert('SCService2Call', [{ ...booking, NR: bookingNumber }]);
    this.entityData.delete('SCService2Call', [localNumber]);
    // The technician may have gone on with it since it was reported, and reported it again.
    this.queue.renumber({ entityName: 'SCService2Call', from: localNumber, to: bookingNumber });
    this.unsent.renumber(localNumber, bookingNumber);
    this.timer.followBooking(localNumber, bookingNumber);
  }

  /** The technician is told; a booking that the office will never see must not stay on the call. */
  override giveUp({ request }: RequestResponse): void {
    const localNumber = getLocalChangeNr(request.localChanges, 'SCService2Call');
    if (localNumber === null || localNumber >= 0) return;
    this.timer.leaveBooking(localNumber);
    this.unsent.drop([localNumber]);
    this.entityData.delete('SCService2Call', [localNumber]);
  }
}
