/*
 * Decides what a tapped break or interruption leads to: an alert, a question, a start, or a dialog
 * for confirming or moving it. A tap takes one of two paths by the kind of item, and both deal
 * with what is done or already running before they ask anything. Breaks then end at the tour break
 * service, interruptions at the short absence service. With manual feedback the day's list is read
 * again to find out whether the tapped interruption is the next one.
 */
import { inject, Injectable } from '@angular/core';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { type BreakItem, type InterruptionItem, isInterruptionItem } from '../../../work/day/call-list-item';
import { isEarlierTour } from '../../../work/day/calls-and-tours';
import { findFirstConfirmedItem, findLastDoneItem, isDone } from '../../../work/day/find-call-list-items';
import { timeOfItem } from '../../../work/day/time-of-item';
import { busySignal } from '../../../widgets/forms/busy-signal';
import { BreakType } from '../../../work/pauses/break-type';
import type { TourBreakType } from '../../../work/pauses/breaks/running-break';
import { type BreakStart, TourBreakService } from '../../../work/pauses/breaks/tour-break.service';
import { ShortAbsenceService } from '../../../work/pauses/interruptions/short-absence.service';
import { TaskListService } from '../../../work/task-list/task-list.service';
import type { CallListConfig } from './call-list-config';

interface BreakTexts {
  readonly reported: string;
  readonly later: string;
  readonly start: string;
}

/**
 * Being a Record over TourBreakType, the table fails to compile when a type has no texts. Break
 * and Jam share the key for a later break.
 */
const breakTexts: Readonly<Record<TourBreakType, BreakTexts>> = {
  [BreakType.Break]: {
    reported: 'calllist_break_already_reported',
    later: 'calllist_break_planned_later',
    start: 'calllist_start_break_now',
  },
  [BreakType.Absence]: {
    reported: 'calllist_absence_already_reported',
    later: 'calllist_absence_planned_later',
    start: 'calllist_start_active_break2_message',
  },
  [BreakType.Jam]: {
    reported: 'calllist_traffic_jam_already_reported',
    later: 'calllist_break_planned_later',
    start: 'calllist_start_active_break3_message',
  },
};

/** Minutes, for a break that is planned without a length. */
const usualDuration = 60;

const running = EnumTaskStatus.task_status_05_arrival;

/** What a tap on a planned break or interruption does. */
@Injectable({ providedIn: 'root' })
export class PauseTapsService {
  private readonly alerts = inject(AlertService);
  private readonly entityData = inject(EntityDataService);
  private readonly taskList = inject(TaskListService);
  private readonly breaks = inject(TourBreakService);
  private readonly absences = inject(ShortAbsenceService);
  /**
   * One signal serves breaks and interruptions alike, and the service is a single root instance,
   * so an open question on one pause also holds back a tap on another.
   */
  private readonly isAnswering = busySignal();

  /** While the question of a first tap is open, a second one asks nothing. */
  tap(item: BreakItem | InterruptionItem, parentGuid: string, config: CallListConfig): Promise<void> {
    return this.isAnswering.during(() =>
      isInterruptionItem(item)
        ? this.startInterruption(item, parentGuid, config)
        : this.startBreak(item, parentGuid),
    );
  }

  private async startBreak(item: BreakItem, parentGuid: string): Promise<void> {
    const type = item.breakType as TourBreakType;
    const texts = breakTexts[type];
    // The order matters: a done break gets its own text even when it is disabled as well, and a
    // disabled one is refused before its status is compared with running.
    if (isDone(item)) return this.alerts.alert(texts.reported);
    if (item.disabled) return this.alerts.alert(texts.later);
    if (item.status === running) return;
    if (await this.alerts.yesNo(texts.start))
      await this.breaks.startBreak(type, this.startOf(item, parentGuid));
  }

  /** A break of an earlier tour was when it was planned; any other begins now. */
  private startOf({ data }: BreakItem, parentGuid: string): BreakStart {
    const activeTour = this.entityData.getActive({ parentGuid }, 'TourData');
    const tour = this.entityData.getById('TourData', data.tourNr);
    // A missing length and a length of 0 both become 60 minutes, while 30 stays 30. An undefined
    // time stamp stands for a start now.
    return {
      timeStamp: isEarlierTour(tour, activeTour) ? data.start : undefined,
      duration: data.duration || usualDuration,
      tourNr: data.tourNr,
    };
  }

  private async startInterruption(
    item: InterruptionItem,
    parentGuid: string,
    config: CallListConfig,
  ): Promise<void> {
    const interruption = item.data;
    if (isDone(item)) return this.alerts.alert('calllist_interday_absence_already_reported');
    // This stands before the check for manual feedback, so a running interruption is taken up
    // whatever the config says.
    if (item.status === running) return this.absences.takeUp(interruption);
    if (config.absenceFeedback === 'Manual') return this.handleManualInterruption(item, parentGuid, config);
    const isMeant = await this.alerts.yesNo('calllist_start_interday_absence_now');
    if (isMeant) await this.absences.startShortAbsence(interruption);
  }

  /** The next one of the day is confirmed; any other can only be moved. */
  private async handleManualInterruption(
    { data: interruption }: InterruptionItem,
    parentGuid: string,
    config: CallListConfig,
  ): Promise<void> {
    // Calls that the list hides are done all the same.
    const whole = { ...config, hideCompletedCalls: false, showNextCalls: 0 };
    const items = this.taskList.getTaskList(parentGuid, whole);
    const tourNr = interruption.TourId ?? 0;
    // What was called off or done early keeps its planned time, at which nobody has reported anything yet.
    const past = items.filter((item) => timeOfItem(item) <= new Date());
    // Searched among the past items only: with calls at 9:00 and 14:00 both done and the clock at
    // 11:00, the 9:00 one sets the minimum time. With nothing done there is no minimum.
    const lastDone = findLastDoneItem(past, tourNr);
    const minimumTime = lastDone && timeOfItem(lastDone);
    // Taken from the whole list and not from the past, as the next item may still lie ahead. The
    // list is built anew here, so the two interruptions are matched by NR and not as objects.
    const next = findFirstConfirmedItem(items, tourNr);
    if (next && isInterruptionItem(next) && next.data.NR === interruption.NR) {
      const { maxTimeOverDraft = 0 } = config;
      await this.absences.showShortAbsenceConfirmationModal(interruption, maxTimeOverDraft, minimumTime);
    } else {
      await this.absences.showShortAbsenceInputModal({ interruption, minimumTime, isUpdate: true });
    }
  }
}
