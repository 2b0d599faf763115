import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { isSameDay } from 'date-fns';
import { filter, skip, type Subscription, take } from 'rxjs';
import type { Interruption, TourData } from '../../../core/entities/entity-types';
import { getEntityLabel } from '../../../core/entities/get-entity-label';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { betweenActions } from '../../../state/between-actions';
import {
  selectActiveId,
  selectEntityById,
  selectTranslatedEntitiesMap,
} from '../../../state/entities/entities.selectors';
import { Drafts } from '../../../storage/drafts/drafts';
import { FileLogService } from '../../../storage/log/file-log.service';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { beginOfInterruption } from '../../day/begin-of-interruption';
import { isOnDayOf, workingDayOf } from '../../day/day-at-work';
import { BreakType, breakTypeTable } from '../break-type';
import { PauseBarService } from '../pause-bar.service';
import { PauseModalsService } from '../pause-modals.service';
import { isRunning, type RunningAbsence, toRunningAbsence } from '../running-pauses';
import type { ShortAbsenceModalResult } from './short-absence-form';
import { ShortAbsenceReportService } from './short-absence-report.service';

export interface InputModalOptions {
  readonly interruption?: Interruption;
  readonly minimumTime?: Date | null;
  /** The interruption is to be changed; otherwise a new one is made like it. */
  readonly isUpdate?: boolean;
}

interface ShownAbsence extends RunningAbsence {
  readonly closeBar: () => void;
  /** The office may end it, too. */
  readonly following: Subscription;
}

/** Where the number of the one that runs is kept: the technician may log in again before it ends. */
const [kind, name] = ['absence', 'running'];

/**
 * Absences during the day: what the technician enters, changes and confirms, and the one that runs. That one is the
 * active `Interruption`, so the device remembers it by its number.
 */
@Injectable({ providedIn: 'root' })
export class ShortAbsenceService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly reports = inject(ShortAbsenceReportService);
  private readonly drafts = inject(Drafts);
  private readonly localization = inject(LocalizationService);
  private readonly alerts = inject(AlertService);
  private readonly logFile = inject(FileLogService);
  private readonly bar = inject(PauseBarService);
  private readonly modals = inject(PauseModalsService);

  private activeShortAbsence: ShownAbsence | null = null;

  init(): void {
    this.forget();
    const nr =
      this.store.selectSnapshot(selectActiveId('Interruption')) ?? this.drafts.find<number>(kind, name);
    const interruption = this.entityData.getById('Interruption', nr);
    if (isRunning(interruption)) this.startShortAbsenceTimer(interruption);
  }

  forget(): void {
    this.closeBar();
    this.modals.closeAll();
  }

  /** Starts a planned interruption now. One of another day is entered as it was. */
  async startShortAbsence(interruption: Interruption): Promise<void> {
    if (!this.isOfToday(interruption)) return this.showShortAbsenceInputModal({ interruption });
    // Nobody is away for two reasons at a time.
    await this.endActiveShortAbsence();
    if (this.activeShortAbsence) return;
    const begin = new Date();
    this.startShortAbsenceTimer({ ...interruption, Start: begin });
    await this.reports.reportStart(interruption, begin);
  }

  /**
   * Goes on with one that this device has forgotten, as after a logout and a restart. The server knows its begin. One
   * without a tour was only entered here.
   */
  takeUp(interruption: Interruption): void {
    if (!this.activeShortAbsence && interruption.TourId) this.startShortAbsenceTimer(interruption);
  }

  /** For a new interruption, for one like another, or to change one. */
  async showShortAbsenceInputModal(options: InputModalOptions = {}): Promise<void> {
    const result = await this.modals.ask<ShortAbsenceModalResult>(
      async () => (await import('./short-absence-input-modal.component')).ShortAbsenceInputModalComponent,
      options,
    );
    if (!result) return;
    const { confirmation } = result;
    await this.orTell(() =>
      confirmation ? this.reports.updateShortAbsence(result) : this.reports.createShortAbsence(result),
    );
  }

  /**
   * @param maxTimeOverDraft how many minutes after now the end may lie, 0 for no limit
   * @param minimumTime when the last call before it was done
   */
  async showShortAbsenceConfirmationModal(
    interruption: Interruption,
    maxTimeOverDraft: number,
    minimumTime: Date | null,
  ): Promise<void> {
    const deleteClicked = (nr: number) => this.handleDeleteItemClick(nr);
    const result = await this.modals.ask<ShortAbsenceModalResult>(
      async () =>
        (await import('./short-absence-confirmation-modal.component')).ShortAbsenceConfirmationModalComponent,
      { interruption, maxTimeOverDraft, minimumTime, deleteClicked },
    );
    if (result) await this.orTell(() => this.confirmShortAbsence(result));
  }

  /** Forgotten overnight, it didn't take until then. Gives whether that was so, however the technician answers. */
  async askForForgottenEnd(end: Date): Promise<boolean> {
    const interruption = this.entityData.getById('Interruption', this.activeShortAbsence?.nr);
    const dayOf = (moment: Date) => workingDayOf(moment, this.tour);
    if (!interruption || dayOf(toRunningAbsence(interruption).begin) >= dayOf(end)) return false;
    await this.showShortAbsenceConfirmationModal(interruption, 0, null);
    return true;
  }

  private startShortAbsenceTimer(interruption: Interruption): void {
    const running = toRunningAbsence(interruption);
    const closeBar = this.bar.show({
      begin: running.begin,
      icon: breakTypeTable[BreakType.Interruption].icon,
      name: () => `${this.labelOfType(interruption.InterruptionTypeNr)} -`,
      question: 'calllist_stop_active_interday_absence_message',
      end: () => this.endActiveShortAbsence(),
    });
    const following = this.store
      .select(selectEntityById('Interruption', running.nr))
      .pipe(
        skip(1),
        betweenActions(),
        filter((record) => !isRunning(record)),
        take(1),
      )
      .subscribe(() => this.stopTimer(running.nr));
    this.activeShortAbsence = { ...running, closeBar, following };
    this.entityData.setActiveId('Interruption', running.nr);
    void this.drafts.keep(kind, [{ name, value: running.nr }]);
  }

  private async endActiveShortAbsence(): Promise<void> {
    const running = this.activeShortAbsence;
    if (!running || (await this.askForForgottenEnd(new Date()))) return;
    await this.reports.reportEnd(running, new Date());
    this.stopTimer(running.nr);
  }

  private async confirmShortAbsence(confirmed: ShortAbsenceModalResult): Promise<void> {
    await this.reports.confirmShortAbsence(confirmed);
    this.stopTimer(confirmed.nr);
  }

  private async handleDeleteItemClick(nr: number): Promise<boolean> {
    const isMeant = await this.alerts.yesNo('interruption_remove_query');
    if (!isMeant) return false;
    await this.reports.deleteShortAbsence(nr);
    this.stopTimer(nr);
    return true;
  }

  /** The clock of another one goes on. */
  private stopTimer(nr: number): void {
    if (this.activeShortAbsence?.nr !== nr) return;
    this.closeBar();
    this.entityData.setActiveId('Interruption', null);
    void this.drafts.forget(kind, [name]);
  }

  private closeBar(): void {
    this.activeShortAbsence?.following.unsubscribe();
    this.activeShortAbsence?.closeBar();
    this.activeShortAbsence = null;
  }

  private isOfToday(interruption: Interruption): boolean {
    const { tour } = this;
    const now = new Date();
    const begin = beginOfInterruption(interruption, tour);
    return (
      !!begin && (isSameDay(begin, now) || (!!tour && [begin, now].every((time) => isOnDayOf(tour, time))))
    );
  }

  private get tour(): TourData | null {
    return this.entityData.getChosen({}, 'TourData');
  }

  private labelOfType(typeNr = 0): string {
    const type = this.store.selectSnapshot(selectTranslatedEntitiesMap('InterruptionType'))[typeNr];
    const anyAbsence = breakTypeTable[BreakType.Interruption].label;
    return (type && getEntityLabel(type)) || this.localization.translate(anyAbsence);
  }

  /** Otherwise what was entered would be lost without a word. */
  private async orTell(save: () => Promise<void>): Promise<void> {
    try {
      await save();
    } catch (error) {
      this.logFile.writeLogError(error, 'short absence');
      await this.alerts.alert('interday_absence_failure_upsert_failed');
    }
  }
}
