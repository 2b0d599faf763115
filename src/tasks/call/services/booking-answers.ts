import { inject, Injectable } from '@angular/core';
import { parseIntOrNull } from '../../../core/utility/values/numbers';
import { FileLogService } from '../../../storage/log/file-log.service';
import { AnswerHandler } from '../../../sync/answers/answer-handler';
import { getLocalChangeNr } from '../../../sync/answers/local-change-numbers';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { RecordNumbers } from '../../../sync/data/record-numbers';
import type { RequestResponse } from '../../../sync/queue/request-queue-item';

/** Gives a service that was booked on this device the server's number, or takes it off the call. */
@Injectable({ providedIn: 'root' })
export class BookingAnswers extends AnswerHandler {
  private readonly entityData = inject(EntityDataService);
  private readonly logFile = inject(FileLogService);
  private readonly numbers = inject(RecordNumbers);

  handle({ request, response }: RequestResponse): void {
    const localNumber = getLocalChangeNr(request.localChanges, 'SCService2Call');
    const bookingNumber = parseIntOrNull(response.response?.['BookingNr']);
    if (!response.success || localNumber === null || localNumber >= 0 || bookingNumber === null) return;
    if (!this.entityData.getById('SCService2Call', localNumber)) {
      return this.logFile.writeLogMessage(`Locale SCService2Call with NR[${localNumber}] not found!`);
    }
    this.numbers.give({ entityName: 'SCService2Call', from: localNumber, to: bookingNumber });
  }

  /** The technician is told; a booking that the office will never see must not stay on the call. */
  override giveUp({ request }: RequestResponse): void {
    const localNumber = getLocalChangeNr(request.localChanges, 'SCService2Call');
    if (localNumber === null || localNumber >= 0) return;
    this.entityData.delete('SCService2Call', [localNumber]);
  }
}
