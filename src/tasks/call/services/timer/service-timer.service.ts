/*
 * Times one service booking and enters its start, stop and added seconds as unsent changes. A
 * booking counts as running when its service is set to time recording and its Start is later than
 * its Stop; init and finishOnCall look for that and take up the measuring from the stored start.
 * While it runs, one object holds the start, the floating message and the subscriptions. A tap on
 * the message or the report of the call first finds out the end, whereas a booking that is taken
 * away is stopped at once.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { addSeconds, max } from 'date-fns';
import { filter, map, type Observable, type Subscription, take } from 'rxjs';
import { isSetDate, unsetDate } from '../../../../core/dates/date-tests';
import { secondsBetween } from '../../../../core/dates/differences';
import type { SCService, SCService2Call } from '../../../../core/entities/entity-types';
import { EnumServiceReportingType } from '../../../../core/entities/enums/calls/enum-service-reporting-type';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import {
  type FloatingMessage,
  FloatingMessageController,
} from '../../../../platform/floating/floating-message.controller';
import { DurationFormatter } from '../../../../platform/format/duration-formatter';
import { LocalizationService } from '../../../../platform/localisation/localization.service';
import { pageOfDay } from '../../../../platform/overlays/close-dialogs';
import { TimerService } from '../../../../platform/timers/timer.service';
import type { WorkCompanion } from '../../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import { RecordNumbers } from '../../../../sync/data/record-numbers';
import { selectEntityGroupsInProcessContext } from '../../../../sync/data/select-entity-groups-in-process-context';
import { isOfEarlierDay } from '../../../../work/day/day-at-work';
import { UnsentBookingsService } from '../bookings/unsent-bookings.service';
import { ServiceDurationService } from '../duration/service-duration.service';

export interface TimedBooking {
  readonly SCService2Call?: SCService2Call;
  readonly SCService?: SCService;
}

interface RunningTimer {
  readonly timerStart: Date;
  /**
   * The number at the start of the timing. The record may have got another since, so it is looked
   * up by way of currentNumber.
   */
  readonly service2CallNr: number;
  readonly service: SCService;
  readonly message: FloatingMessage;
  /**
   * Holds the ticking as well as the watch for a booking that is taken away, so one unsubscribe
   * ends both.
   */
  readonly following: Subscription;
}

const pathToServices = ['Task', 'SCService2Call', 'SCService'];

/**
 * Measures the time spent on one booked service of a call; there is one timer at a time. The booking itself tells that
 * it runs, so it goes on after a restart.
 */
@Injectable({ providedIn: 'root' })
export class ServiceTimerService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly bookings = inject(UnsentBookingsService);
  private readonly numbers = inject(RecordNumbers);
  private readonly messages = inject(FloatingMessageController);
  private readonly timers = inject(TimerService);
  private readonly durations = inject(DurationFormatter);
  private readonly localization = inject(LocalizationService);
  private readonly alerts = inject(AlertService);
  private readonly questions = inject(ServiceDurationService);

  /**
   * Null also while a booking is marked as running but startServiceTimer hasn't taken it up yet.
   */
  private activeServiceTimer: RunningTimer | null = null;

  /**
   * Finds only what is loaded at this moment; a running booking that arrives later is taken up by
   * finishOnCall.
   */
  init(): void {
    const groups = this.entityData.getEntityGroupsByPath(pathToServices, 'SCService2Call');
    const running = this.getActiveServiceTimer(groups);
    if (running) this.startServiceTimer(running.SCService2Call!, running.SCService!);
  }

  /** What has been measured stays in the booking. */
  forget(): void {
    this.resetVariables();
  }

  getActiveServiceTimer<Group extends TimedBooking>(groups: readonly Group[]): Group | null {
    return groups.find(findActiveTimer) ?? null;
  }

  /** Does nothing while another timer runs, on whichever call. */
  startServiceTimer(booking: SCService2Call, service: SCService): void {
    if (this.activeServiceTimer) return;
    // A booking that already runs keeps its start: begun at 12:00 and taken up again at 12:10, it
    // has ten minutes behind it. Any other begins now.
    const wasRunning = isSetDate(booking.Start) && !isSetDate(booking.Stop);
    const timerStart = wasRunning ? booking.Start! : new Date();
    const service2CallNr = booking.NR;
    // Taking away Stop is what marks the booking as running. The seconds of an earlier timing
    // aren't touched, as they stand in DurationSeconds.
    this.bookings.change(service2CallNr, { Start: timerStart, Stop: unsetDate });
    const message = this.messages.create(() => this.handleFloatingMessageClick());
    const following = this.timers
      .getSecondTimer()
      .subscribe(() => this.updateServiceFloatingMessage(message, timerStart, service));
    this.activeServiceTimer = { timerStart, service2CallNr, service, message, following };
    // Subscribed last because the groups may come at once: stopServiceTimer does nothing until
    // activeServiceTimer is set, and the watch, which fires once, would be spent.
    following.add(this.whenTakenAway(service2CallNr).subscribe(() => this.stopServiceTimer()));
  }

  stopServiceTimer(end = new Date()): void {
    if (!this.activeServiceTimer) return;
    const { service2CallNr, timerStart } = this.activeServiceTimer;
    const booking = this.entityData.getById('SCService2Call', this.currentNumber(service2CallNr));
    // Comes before the check, so that the timer and its message also end when the booking is gone
    // and there is nothing left to write to.
    this.resetVariables();
    if (!booking) return;
    // A clock that was set back meanwhile must not let the booking look as if it still ran.
    const stop = max([timerStart, end]);
    // After an earlier timing of 60 seconds, one of 125 gives 185, while Start and Stop tell of
    // the latest timing only.
    const seconds = (booking.DurationSeconds ?? 0) + secondsBetween(timerStart, stop);
    this.updateServiceToCallDuration(service2CallNr, seconds, timerStart, stop);
  }

  updateServiceToCallDuration(bookingNr: number, DurationSeconds: number, Start?: Date, Stop?: Date): void {
    // The two times are entered together or not at all; with just one of them, only the duration
    // changes.
    this.bookings.change(bookingNr, { DurationSeconds, ...(Start && Stop && { Start, Stop }) });
  }

  async handleFloatingMessageClick(): Promise<boolean> {
    const isMeant = await this.alerts.yesNo('stop_service_timer_confirm', { cssClass: pageOfDay });
    // False both when the confirmation is declined and when the end isn't told; the timer runs on
    // in either case.
    return isMeant && this.finishMeasuring();
  }

  /** For who reports the services of a call. False when the technician thinks better of it. */
  async finishOnCall(processGuid: string): Promise<boolean> {
    const select = selectEntityGroupsInProcessContext(pathToServices, 'SCService2Call', processGuid);
    const running = this.getActiveServiceTimer<TimedBooking>(this.store.selectSnapshot(select));
    // With no running booking on this call there is nothing to end, and a timer on another call is
    // left alone.
    if (!running) return true;
    // It stands still where the call wasn't loaded yet when the work began.
    this.startServiceTimer(running.SCService2Call!, running.SCService!);
    return this.finishMeasuring();
  }

  resetVariables(): void {
    this.activeServiceTimer?.following.unsubscribe();
    this.activeServiceTimer?.message.destroy();
    this.activeServiceTimer = null;
  }

  private async finishMeasuring(): Promise<boolean> {
    const end = await this.askForEnd();
    if (end) this.stopServiceTimer(end);
    return !!end;
  }

  /** Forgotten overnight, it didn't take until now. Null when the technician thinks better of it. */
  private async askForEnd(): Promise<Date | null> {
    const tour = this.entityData.getChosen({}, 'TourData');
    const { timerStart, service } = this.activeServiceTimer ?? {};
    // A timer begun on the day of the tour ends now, without a question.
    if (!timerStart || !isOfEarlierDay(timerStart, tour)) return new Date();
    const result = await this.questions.ask({
      reportDurationConfig: EnumServiceReportingType.enumservicereportingtype_fix_duration,
      inputDuration: 60 * (service?.Duration ?? 0),
    });
    // An answer of 2400 seconds to a timer begun at 12:00 gives 12:40. Without a length the end is
    // the start itself, and nothing is added.
    return result ? addSeconds(timerStart, result.DurationInSeconds ?? 0) : null;
  }

  /** The office has given the call to somebody else, or has refused the service. */
  private whenTakenAway(bookingNr: number): Observable<unknown> {
    // The path begins with the call, so a booking also drops out when only its call is deleted.
    // The number is asked for anew with every change of the groups; comparing with the first one
    // would take a renumbered booking for a lost one.
    return this.entityData.selectEntityGroupsByPath(pathToServices, 'SCService2Call').pipe(
      map((groups) => this.entityData.getEntityFromGroups(groups, 'SCService2Call')),
      filter((bookings) => !bookings.some(({ NR }) => NR === this.currentNumber(bookingNr))),
      take(1),
    );
  }

  /** The server may have numbered the booking since. */
  private currentNumber(bookingNr: number): number {
    return this.numbers.current('SCService2Call', bookingNr);
  }

  private updateServiceFloatingMessage(
    message: FloatingMessage,
    timerStart: Date,
    { Name, Id }: SCService,
  ): void {
    const label = this.localization.translate('service_list_timer_duration');
    // Shows the present timing only; seconds from earlier ones are not in it.
    const duration = this.durations.formatSeconds(secondsBetween(timerStart, new Date()));
    message.update({ icon: 'timer-outline', text: `${label} ${duration}`, textContent: `${Name} - ${Id}` });
  }
}

/** Whether the time of this service is being measured. */
export function findActiveTimer({ SCService2Call, SCService }: TimedBooking): boolean {
  const isTimed =
    SCService?.ReportDurationConfig === EnumServiceReportingType.enumservicereportingtype_time_recording;
  // A missing time counts as 0, so a booking with neither isn't running. Started at 12:00 with an
  // unset Stop it is; with Stop equal to Start it no longer is.
  return isTimed && Number(SCService2Call?.Start ?? 0) > Number(SCService2Call?.Stop ?? 0);
}
