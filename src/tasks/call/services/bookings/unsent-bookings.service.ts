import { inject, Injectable } from '@angular/core';
import { unsetDate } from '../../../../core/dates/date-tests';
import type { SCService2Call } from '../../../../core/entities/entity-types';
import { pickKeys } from '../../../../core/utility/records/records';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import { RecordDrafts } from '../../../../sync/data/record-drafts';
import { RecordNumbers } from '../../../../sync/data/record-numbers';

export type BookingChanges = Partial<
  Pick<SCService2Call, 'PlannedAmount' | 'DurationSeconds' | 'Start' | 'Stop'>
>;

const entityName = 'SCService2Call';
const enteredFields = ['PlannedAmount', 'DurationSeconds', 'Start', 'Stop'];

/** What the technician enters on booked services, until the workflow reports it. */
@Injectable({ providedIn: 'root' })
export class UnsentBookingsService {
  private readonly entityData = inject(EntityDataService);
  private readonly drafts = inject(RecordDrafts);
  private readonly numbers = inject(RecordNumbers);

  /** What was entered since the latest report. */
  entered(booking: SCService2Call): BookingChanges {
    const fields = Object.keys(this.drafts.find(entityName, booking.NR) ?? {});
    return pickKeys(
      booking,
      enteredFields.filter((field) => fields.includes(field)),
    );
  }

  /** What was entered shows at once, also on what is registered already; that is what the office gets, too. */
  amountOf(booking: SCService2Call): number {
    const { PlannedAmount = 0, ActualAmount = 0 } = booking;
    return this.entered(booking).PlannedAmount ?? (ActualAmount > 0 ? ActualAmount : PlannedAmount);
  }

  /** @param bookingNr may be that of before: a dialog was open while the server gave the booking its own */
  change(bookingNr: number, changes: BookingChanges): void {
    this.entityData.draft(entityName, [this.numbers.current(entityName, bookingNr)], changes);
  }

  /** For a time that was reported and goes on. */
  enterTimeAgain(booking: SCService2Call): void {
    this.change(booking.NR, pickKeys(booking, ['DurationSeconds', 'Start', 'Stop']));
  }

  /** Takes the service off the call. The record stays: the server would send one that it knows anew. */
  empty(bookingNr: number): void {
    this.change(bookingNr, { PlannedAmount: 0, DurationSeconds: 0, Start: unsetDate, Stop: unsetDate });
  }
}
