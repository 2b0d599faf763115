import { inject, Injectable, signal } from '@angular/core';
import { Actions, ofActionSuccessful } from '@ngxs/store';
import type { Subscription } from 'rxjs';
import { unsetDate } from '../../../../core/dates/date-tests';
import type { LocalChanges } from '../../../../core/entities/entity-changes';
import type { SCService2Call } from '../../../../core/entities/entity-types';
import { readDate } from '../../../../core/dates/server-dates';
import { isString } from '../../../../core/utility/values/type-tests';
import { LeftValuesService } from '../../../../layout/form/left-values.service';
import { ApplyWorkerChange } from '../../../../state/entities/entities.actions';
import { EncryptedSettings } from '../../../../storage/encrypted-settings';
import type { WorkCompanion } from '../../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../../sync/data/entity-data.service';

export type BookingChanges = Partial<
  Pick<SCService2Call, 'PlannedAmount' | 'DurationSeconds' | 'Start' | 'Stop'>
>;

type ChangesByBooking = ReadonlyMap<number, BookingChanges>;

interface LeftBookings {
  /** The server doesn't know them. */
  readonly made: readonly SCService2Call[];
  readonly changes: readonly [number, BookingChanges][];
}

const settingName = 'unsentBookings';

/**
 * What the technician has entered on booked services and the workflow has yet to report. No synchronisation carries it,
 * so each one may bring the server's older values: they are overwritten again.
 */
@Injectable({ providedIn: 'root' })
export class UnsentBookingsService implements WorkCompanion {
  private readonly entityData = inject(EntityDataService);
  private readonly settings = inject(EncryptedSettings);
  private readonly leftValues = inject(LeftValuesService);
  private readonly actions = inject(Actions);

  private readonly unsent = signal<ChangesByBooking>(new Map());
  /** The server's numbers of bookings that were made on this device, by the numbers that they had here. */
  private readonly serverNumbers = new Map<number, number>();
  private following?: Subscription;

  /** By the numbers of the bookings. */
  readonly changes = this.unsent.asReadonly();

  constructor() {
    this.leftValues.gatherAlso(settingName, () => this.gather());
  }

  async init(): Promise<void> {
    this.following ??= this.actions
      .pipe(ofActionSuccessful(ApplyWorkerChange))
      .subscribe(({ changes }) => this.outlast(changes['SCService2Call']?.deletedKeys?.map(Number) ?? []));
    const kept = (await this.settings.read<[number, BookingChanges][]>(settingName)) ?? [];
    // The answer to an earlier report may have come first.
    const entered = kept.map(withDates).map(([nr, changes]) => [this.currentNumber(nr), changes] as const);
    this.unsent.update((newer) => new Map([...entered, ...newer]));
    this.takeBack();
    this.outlast([]);
  }

  forget(): void {
    this.following?.unsubscribe();
    this.following = undefined;
    this.unsent.set(new Map());
  }

  /** A dialog may have been open while the booking got the server's number. */
  currentNumber(bookingNr: number): number {
    return this.serverNumbers.get(bookingNr) ?? bookingNr;
  }

  /** The same before and after the server has given the booking its number. */
  lastingNumber(bookingNr: number): number {
    return [...this.serverNumbers].find(([, ofServer]) => ofServer === bookingNr)?.[0] ?? bookingNr;
  }

  change(number: number, changes: BookingChanges): LocalChanges {
    const bookingNr = this.currentNumber(number);
    const all = { ...this.unsent().get(bookingNr), ...changes };
    this.keep(new Map([...this.unsent(), [bookingNr, all]]));
    return this.entityData.update('SCService2Call', bookingNr, changes);
  }

  /** Takes the service off the call. The record stays: the server would send one that it knows anew. */
  empty(bookingNr: number): void {
    this.change(bookingNr, { PlannedAmount: 0, DurationSeconds: 0, Start: unsetDate, Stop: unsetDate });
  }

  /** From now on a request answers for what was entered. */
  handOver(bookingNr: number): BookingChanges {
    const changes = this.unsent().get(bookingNr) ?? {};
    this.drop([bookingNr]);
    return changes;
  }

  /** The server has given the booking its number. */
  renumber(from: number, to: number): void {
    this.serverNumbers.set(from, to);
    const changes = this.unsent().get(from);
    if (changes) this.keep(new Map([...without(this.unsent(), [from]), [to, changes]]));
  }

  drop(bookingNrs: readonly number[]): void {
    for (const nr of bookingNrs) this.serverNumbers.delete(nr);
    if (bookingNrs.some((nr) => this.unsent().has(nr))) this.keep(without(this.unsent(), bookingNrs));
  }

  /** A logout empties the device, also in the middle of a call. */
  private gather(): LeftBookings {
    const made = Object.values(this.entityData.getEntitiesMap('SCService2Call')).filter(({ NR }) => NR < 0);
    return { made, changes: [...this.unsent()] };
  }

  /** After the next login of the same technician, as far as the call is still his. */
  private takeBack(): void {
    const left = this.leftValues.takeBack<LeftBookings>(settingName);
    if (!left) return;
    const made = left.made.filter(({ TaskNr }) => this.entityData.getById('Task', TaskNr));
    if (made.length) this.entityData.upsert('SCService2Call', made);
    this.keep(new Map([...left.changes, ...this.unsent()]));
  }

  private outlast(deleted: readonly number[]): void {
    this.drop(deleted.filter((nr) => !this.entityData.getById('SCService2Call', nr)));
    for (const [nr, changes] of this.unsent()) {
      const booking = this.entityData.getById('SCService2Call', nr);
      if (booking && !holds(booking, changes)) this.entityData.update('SCService2Call', nr, changes);
    }
  }

  private keep(changes: ChangesByBooking): void {
    this.unsent.set(changes);
    void this.settings.keep(settingName, [...changes]);
  }
}

function without(changes: ChangesByBooking, bookingNrs: readonly number[]): ChangesByBooking {
  return new Map([...changes].filter(([nr]) => !bookingNrs.includes(nr)));
}

function holds(booking: SCService2Call, changes: BookingChanges): boolean {
  return Object.entries(changes).every(
    ([field, value]) => Number(booking[field as keyof BookingChanges] ?? 0) === Number(value),
  );
}

/** They were stored as JSON. */
function withDates([nr, changes]: readonly [number, BookingChanges]): [number, BookingChanges] {
  const fields = Object.entries(changes).map(([field, value]) => [
    field,
    isString(value) ? readDate(value) : value,
  ]);
  return [nr, Object.fromEntries(fields)];
}
