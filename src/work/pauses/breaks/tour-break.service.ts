import { inject, Injectable } from '@angular/core';
import { isToday } from 'date-fns';
import { distinctUntilChanged, map, type Subscription } from 'rxjs';
import type { TourData } from '../../../core/entities/entity-types';
import { oneAfterAnother } from '../../../core/utility/functions/one-after-another';
import { filterTruthy } from '../../../core/utility/functions/streams';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { FloatingMenuController } from '../../../platform/floating/floating-menu.controller';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { selectActiveEntity } from '../../../state/entities/entities.selectors';
import { EntityDefinitionsService } from '../../../state/entities/entity-definitions.service';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { selectModuleEnabled } from '../../../sync/resource/modules-helper.service';
import { isDayAtHand } from '../../day/moment-of-tour';
import { BreakType, breakTypeTable } from '../break-type';
import { ShortAbsenceService } from '../interruptions/short-absence.service';
import { PauseBarService } from '../pause-bar.service';
import { PauseModalsService } from '../pause-modals.service';
import { type BreakButton, type BreakConfig, getBreakTypesByConfig, toBreakButton } from './break-buttons';
import { type BreakReport, BreakReportService } from './break-report.service';
import { getActiveBreak, type RunningBreak, type TourBreakType } from './running-break';

export interface BreakStart {
  /** When it began, if not now. */
  readonly timeStamp?: Date;
  /** Minutes: what is proposed for a break of another day. */
  readonly duration?: number;
  /** The tour of a break of another day; the active one without it. */
  readonly tourNr?: number;
}

/**
 * Breaks, general absences and traffic jams: the menu that they are chosen from, and the one that runs. The tour's
 * record tells what runs, so that a break goes on after a restart and after a new login.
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
  private readonly absences = inject(ShortAbsenceService);

  private activeBreak: (RunningBreak & { readonly closeBar: () => void }) | null = null;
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
    this.following = this.store
      .select(selectActiveEntity('TourData'))
      .pipe(
        map((tour) => tour && getActiveBreak(tour)),
        distinctUntilChanged((a, b) => a?.tourNr === b?.tourNr && a?.type === b?.type),
        filterTruthy(),
      )
      .subscribe(() => void this.inTurn(() => this.takeUpBreak()));
  }

  forget(): void {
    this.leaveBreak();
    this.menus.close();
  }

  isActiveTourToday(parentGuid: string): boolean {
    const tour = this.entityData.getActive({ parentGuid }, 'TourData');
    return tour?.Date !== undefined && isDayAtHand(tour.Date, tour);
  }

  getBreakButtons(config: BreakConfig | null | undefined): BreakButton[] {
    return getBreakTypesByConfig(config, this.isBreaksAsCallsModuleActive()).map((type) =>
      toBreakButton(type, (key) => this.localization.translate(key)),
    );
  }

  async selectBreak({ id: type }: BreakButton): Promise<void> {
    // The menu can also be opened once the work of the day is over.
    if (!this.activeTour) return this.alerts.alert('callprocess_taskerror_no_tour_available');
    if (type === BreakType.Interruption) return this.absences.showShortAbsenceInputModal();
    const reason = type === BreakType.Absence ? await this.askForReason() : '';
    if (reason !== null) await this.inTurn(() => this.beginBreak(type, { reason }));
  }

  /** Begins a planned break. Of one of an earlier tour the technician says when it was and how long it took. */
  startBreak(type: TourBreakType, { timeStamp, duration = 0, tourNr }: BreakStart = {}): Promise<void> {
    // A night's work may have planned it for this morning.
    const isOfOtherTour = tourNr !== undefined && tourNr !== this.activeTour?.Nr;
    return this.inTurn(() =>
      timeStamp && (isOfOtherTour || !isToday(timeStamp))
        ? this.reports.reportPastBreak(type, { begin: timeStamp, duration, tourNr })
        : this.beginBreak(type, { time: timeStamp }),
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

  /** Nobody takes two breaks at a time: the one that runs ends first. */
  private async beginBreak(type: TourBreakType, report: BreakReport): Promise<void> {
    if (this.activeBreak?.type === type) return;
    const tourNr = this.activeTour?.Nr ?? 0;
    await this.stopActiveBreak();
    await this.goOnWith({ type, tourNr, begin: await this.reports.reportBegin(type, report) });
  }

  /** Goes on with the break of which the active tour tells. */
  private async takeUpBreak(): Promise<void> {
    const running = this.activeTour && getActiveBreak(this.activeTour);
    if (running && !this.activeBreak) await this.goOnWith(running);
  }

  private async goOnWith(running: RunningBreak): Promise<void> {
    // At the next login another one follows the tour.
    const { following } = this;
    const isLoggedOut = () => following?.closed ?? true;
    if (isLoggedOut()) return;
    const tour = this.entityData.getById('TourData', running.tourNr);
    if (isDayAtHand(running.begin, tour)) this.openBreakFloatingMessage(running);
    else await this.reports.reportMissingEnd(running, isLoggedOut);
  }

  private openBreakFloatingMessage(running: RunningBreak): void {
    const { type, begin } = running;
    const { icon, label } = breakTypeTable[type];
    const closeBar = this.bar.show({
      begin,
      icon,
      name: () => this.localization.translate(label),
      question: `calllist_stop_active_break${type}_message`,
      end: () => this.inTurn(() => this.stopActiveBreak()),
    });
    this.activeBreak = { ...running, closeBar };
  }

  private async stopActiveBreak(): Promise<void> {
    const ending = this.activeBreak;
    if (!ending) return;
    const { type, tourNr, begin } = ending;
    // Past midnight the tour is one of yesterday, but this end is now all the same.
    const time = isToday(begin) ? undefined : new Date();
    // A tour that the server has taken back has no breaks to report either.
    const isTourGone = !this.entityData.getById('TourData', tourNr);
    if (!isTourGone) await this.reports.reportEnd(type, { tourNr, time });
    ending.closeBar();
    this.activeBreak = null;
  }

  private get activeTour(): TourData | null {
    return this.store.selectSnapshot(selectActiveEntity('TourData'));
  }
}
