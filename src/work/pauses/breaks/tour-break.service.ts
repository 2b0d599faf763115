import { inject, Injectable } from '@angular/core';
import { max } from 'date-fns';
import { merge, type Subscription } from 'rxjs';
import type { TourData } from '../../../core/entities/entity-types';
import { noop } from '../../../core/utility/functions/functions';
import { oneAfterAnother } from '../../../core/utility/functions/one-after-another';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { FloatingMenuController } from '../../../platform/floating/floating-menu.controller';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import { EntityDefinitionsService } from '../../../state/entities/entity-definitions.service';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import { selectWorkLevels } from '../../../state/oxel/work-levels.selectors';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { selectModuleEnabled } from '../../../sync/resource/modules-helper.service';
import { isOfEarlierDay, isOnDayOf } from '../../day/day-at-work';
import { SendTimestampService } from '../../reporting/send-timestamp.service';
import { BreakType, breakTypeTable } from '../break-type';
import { ShortAbsenceService } from '../interruptions/short-absence.service';
import { PauseBarService } from '../pause-bar.service';
import { PauseModalsService } from '../pause-modals.service';
import { findRunningPauses } from '../running-pauses';
import { type BreakButton, type BreakConfig, getBreakTypesByConfig, toBreakButton } from './break-buttons';
import { type BreakReport, BreakReportService } from './break-report.service';
import type { RunningBreak, TourBreakType } from './running-break';

export interface BreakStart {
  /** When it was, for one of an earlier tour; any other begins now. */
  readonly timeStamp?: Date;
  /** Minutes: what is proposed for a break of an earlier tour. */
  readonly duration?: number;
  readonly tourNr?: number;
}

interface ShownBreak extends RunningBreak {
  readonly closeBar: () => void;
}

/**
 * Breaks, general absences and traffic jams: the menu that they are chosen from, and the one that runs. The tour's
 * record alone tells what runs: a break goes on after a restart and after a new login, and the office can end it, too.
 */
@Injectable({ providedIn: 'root' })
export class TourBreakService extends ServiceTaskBase implements WorkCompanion {
  private readonly entityData = inject(EntityDataService);
  private readonly definitions = inject(EntityDefinitionsService);
  private readonly localization = inject(LocalizationService);
  private readonly alerts = inject(AlertService);
  private readonly menus = inject(FloatingMenuController);
  private readonly modals = inject(PauseModalsService);
  private readonly bar = inject(PauseBarService);
  private readonly reports = inject(BreakReportService);
  private readonly timestamps = inject(SendTimestampService);
  private readonly absences = inject(ShortAbsenceService);

  private activeBreak: ShownBreak | null = null;
  private following?: Subscription;
  /** Each report is computed from the tour as the one before it left it. */
  private inTurn = oneAfterAnother();

  /** Lets the technician choose a break. The workflow goes on as soon as the menu closes. */
  async run(guid: string, _parentGuid: string, { configs }: CurrentActivity): Promise<void> {
    const close = () => {
      this.menus.close();
      this.finishTask(guid);
    };
    this.menus.show(this.getBreakButtons(configs), (button) => void this.selectBreak(button), close);
  }

  /** After a login the workflow has yet to choose the tour that may be pausing. */
  init(): void {
    // The workflow may have opened the menu already, at a start in the middle of it.
    this.leaveBreak();
    this.timestamps.endForgottenBreak = () => this.inTurn(() => this.endForgottenBreak());
    this.following = merge(
      this.store.select(selectEntityList('TourData')),
      // With the steps of the workflow a tour is chosen.
      this.store.select(selectWorkLevels()),
    ).subscribe(() => this.followTours());
  }

  forget(): void {
    this.leaveBreak();
    this.menus.close();
  }

  isActiveTourToday(parentGuid: string): boolean {
    const tour = this.entityData.getActive({ parentGuid }, 'TourData');
    return tour !== null && isOnDayOf(tour, new Date());
  }

  getBreakButtons(config: BreakConfig | null | undefined): BreakButton[] {
    return getBreakTypesByConfig(config, this.isBreaksAsCallsModuleActive()).map((type) =>
      toBreakButton(type, (key) => this.localization.translate(key)),
    );
  }

  async selectBreak({ id: type }: BreakButton): Promise<void> {
    if (!this.activeTour) return this.tellMissingTour();
    if (type === BreakType.Interruption) return this.absences.showShortAbsenceInputModal();
    const reason = type === BreakType.Absence ? await this.askForReason() : '';
    if (reason !== null) await this.inTurn(() => this.beginBreak(type, { reason }));
  }

  /** Begins a planned break. Of one of an earlier tour the technician says when it was and how long it took. */
  startBreak(type: TourBreakType, { timeStamp, duration = 0, tourNr }: BreakStart = {}): Promise<void> {
    return this.inTurn(() =>
      timeStamp
        ? this.reports.reportPastBreak(type, { begin: timeStamp, duration, tourNr })
        : this.beginBreak(type),
    );
  }

  private leaveBreak(): void {
    this.following?.unsubscribe();
    this.activeBreak?.closeBar();
    this.activeBreak = null;
    this.inTurn = oneAfterAnother();
    this.modals.closeAll();
  }

  private isBreaksAsCallsModuleActive(): boolean {
    return this.store.selectSnapshot(selectModuleEnabled('M_AZPausenAlsAuftraege'));
  }

  /** Null when the technician thinks better of it. */
  private async askForReason(): Promise<string | null> {
    const maxlength = this.definitions.getField('TourData', 'Info')?.maxLength;
    const header = 'calllist_start_absence_reason';
    const label = this.localization.translate(breakTypeTable[BreakType.Absence].label);
    const accept = ({ reasonText = '' }) => ({ valid: true, value: reasonText });
    const input = { name: 'reasonText', type: 'text', label, attributes: { maxlength } } as const;
    try {
      return await this.alerts.prompt(accept, header, input, true);
    } catch (error) {
      if (error) throw error;
      return null;
    }
  }

  /** Breaks can be tapped before a tour is chosen, and once the work of the day is over. */
  private tellMissingTour(): Promise<void> {
    return this.alerts.alert('callprocess_taskerror_no_tour_available');
  }

  private async beginBreak(type: TourBreakType, report: BreakReport = {}): Promise<void> {
    if (!this.activeTour) return this.tellMissingTour();
    await this.endForgottenBreak();
    await this.reports.reportBegin(type, report);
  }

  /** What runs on the tour today ends with the report that another break begins. */
  private async endForgottenBreak(): Promise<void> {
    const running = this.activeBreak;
    if (running && (running.tourNr !== this.activeTour?.Nr || this.isForgotten(running)))
      await this.stopActiveBreak();
  }

  private followTours(): void {
    const running = this.findRunningBreak();
    const shown = this.activeBreak;
    if (running?.tourNr === shown?.tourNr && running?.type === shown?.type) return;
    shown?.closeBar();
    this.activeBreak = running && this.show(running);
  }

  /** The break may be one of a tour that is no longer the active one. */
  private findRunningBreak(): RunningBreak | null {
    const shown = this.entityData.getById('TourData', this.activeBreak?.tourNr);
    const runningIn = (tour: TourData | null) => findRunningPauses(this.store, tour).tourBreak;
    return runningIn(shown) ?? runningIn(this.activeTour);
  }

  private show(running: RunningBreak): ShownBreak {
    if (this.isForgotten(running)) {
      const forgotten = { ...running, closeBar: noop };
      void this.inTurn(() => this.askForEnd(forgotten));
      return forgotten;
    }
    const { type, begin } = running;
    const { icon, label } = breakTypeTable[type];
    const closeBar = this.bar.show({
      begin,
      icon,
      name: () => this.localization.translate(label),
      question: `calllist_stop_active_break${type}_message`,
      end: () => this.inTurn(() => this.stopActiveBreak()),
    });
    return { ...running, closeBar };
  }

  private async stopActiveBreak(): Promise<void> {
    const ending = this.activeBreak;
    if (!ending) return;
    if (this.isForgotten(ending)) return this.askForEnd(ending);
    const { type, tourNr, begin } = ending;
    // A clock that was set back since must not make it end before it began.
    await this.reports.reportEnd(type, { tourNr, time: max([begin, new Date()]) });
  }

  /** Nobody pauses until the next day at work. */
  private isForgotten({ begin, tourNr }: RunningBreak): boolean {
    const tour = this.entityData.getById('TourData', tourNr);
    return isOfEarlierDay(begin, tour, this.activeTour ?? tour);
  }

  private async askForEnd(forgotten: ShownBreak): Promise<void> {
    // Meanwhile the office may end the break, or the technician be logged out.
    const isWaitedFor = () => this.activeBreak === forgotten;
    if (isWaitedFor()) await this.reports.reportMissingEnd(forgotten, isWaitedFor);
  }

  private get activeTour(): TourData | null {
    return this.entityData.getChosen({}, 'TourData');
  }
}
