import { inject, Injectable } from '@angular/core';
import { unsetDate } from '../../../../core/dates/date-tests';
import type { SCService2Call, Task } from '../../../../core/entities/entity-types';
import { pickKeys } from '../../../../core/utility/records/records';
import { Drafts, type RecordName } from '../../../../storage/drafts/drafts';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import { RecordDrafts } from '../../../../sync/data/record-drafts';
import { RecordNumbers } from '../../../../sync/data/record-numbers';
import type { BookedService, BookingChanges } from './booked-service';
import { plannedDuration } from './planned-durations';

const entityName = 'SCService2Call';
const timeFields = ['DurationSeconds', 'Start', 'Stop'];
const enteredFields = ['PlannedAmount', ...timeFields];
/** Marks the bookings whose time nobody has entered. */
const kindOfPlanned = 'plannedServices';

/** What the technician enters on booked services, until the workflow reports it. */
@Injectable({ providedIn: 'root' })
export class UnsentBookingsService {
  private readonly entityData = inject(EntityDataService);
  private readonly drafts = inject(RecordDrafts);
  private readonly marks = inject(Drafts);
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
    const current = this.numbers.current(entityName, bookingNr);
    if (timeFields.some((field) => field in changes)) this.settle(current);
    this.entityData.draft(entityName, [current], changes);
  }

  /** Enters the usual time of a service, from the arrival on. It follows the arrival until somebody enters another one. */
  plan(booked: Pick<BookedService, 'SCService2Call' | 'SCService'>, call: Task): void {
    const { NR } = booked.SCService2Call;
    const planned = plannedDuration(booked, call, this.isPlanned(NR));
    if (!planned) return;
    this.entityData.draft(entityName, [NR], planned);
    const about: readonly RecordName[] = [
      ['Task', call.Nr],
      [entityName, NR],
    ];
    void this.marks.keep(kindOfPlanned, [{ name: String(NR), value: true, about }]);
  }

  isPlanned(bookingNr: number): boolean {
    return this.marks.find(kindOfPlanned, String(bookingNr)) !== undefined;
  }

  /** From now on the time of the booking is what somebody has said. */
  settle(bookingNr: number): void {
    if (this.isPlanned(bookingNr)) void this.marks.forget(kindOfPlanned, [String(bookingNr)]);
  }

  /** Takes the service off the call. The record stays: the server would send one that it knows anew. */
  empty(bookingNr: number): void {
    this.change(bookingNr, { PlannedAmount: 0, DurationSeconds: 0, Start: unsetDate, Stop: unsetDate });
  }
}
