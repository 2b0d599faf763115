/*
 * Lets the technician choose a day and a tour, fetches that day and hands it in. Fetching yields
 * only a failure or null; the entries are read from the store, and the view model is computed from
 * them and the current choice. Opening the screen, changing the date and the refresh button share
 * one method for fetching, which ignores the outcome for a day that has been left in the meantime.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TranslocoPipe } from '@jsverse/transloco';
import { startOfToday, subDays } from 'date-fns';
import { map, startWith } from 'rxjs';
import { UserTaskBaseComponent } from '../../../../engine/hosting/user-task-base.component';
import { LocalizationService } from '../../../../platform/localisation/localization.service';
import { AppSettingsService } from '../../../../platform/settings/app-settings.service';
import { TimerService } from '../../../../platform/timers/timer.service';
import { selectEntitiesMap, selectEntityList } from '../../../../state/entities/entities.selectors';
import { busySignal } from '../../../../widgets/forms/busy-signal';
import { LocaleSelectDirective } from '../../../../widgets/forms/locale-select.directive';
import { offerButtons } from '../../../../widgets/header/offer-buttons';
import { titleScreen } from '../../../../widgets/header/title-screen';
import { WorkerJournalDataService } from '../data/worker-journal-data.service';
import { WorkerJournalFormatterService } from '../data/worker-journal-formatter.service';
import { DateSelectComponent } from './date-select.component';
import { WorkerJournalEntryComponent } from './worker-journal-entry.component';
import { WorkerJournalSummaryComponent } from './worker-journal-summary.component';

/** What a workflow may say of the journal. */
interface WorkerJournalConfig {
  /** Above 0: how far back the technician can go. */
  readonly maxNumberOfDaysInThePast?: number;
}

/** The hours of a day as the office has them, to be looked through and handed in. */
@Component({
  selector: 'oxel-worker-journal',
  imports: [
    DateSelectComponent,
    IonSelect,
    IonSelectOption,
    LocaleSelectDirective,
    TranslocoPipe,
    WorkerJournalEntryComponent,
    WorkerJournalSummaryComponent,
  ],
  templateUrl: './worker-journal.component.html',
  styleUrls: ['../../../../theme/page.css', './worker-journal.component.css'],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkerJournalComponent extends UserTaskBaseComponent<WorkerJournalConfig> {
  private readonly journal = inject(WorkerJournalDataService);
  private readonly formatter = inject(WorkerJournalFormatterService);
  protected readonly language = toSignal(inject(LocalizationService).translationChanged);
  private readonly distanceUnit = toSignal(inject(AppSettingsService).selectDistanceUnit);
  private readonly entries = this.store.selectSignal(selectEntityList('MobileWorkerJournalEntry'));
  private readonly serverTexts = this.store.selectSignal(selectEntitiesMap('Translation'));

  /** Midnight, in milliseconds: the screen may stay open for days. */
  private readonly today = toSignal(
    inject(TimerService)
      .getMinutelyTimer()
      .pipe(
        startWith(undefined),
        map(() => startOfToday().getTime()),
      ),
    { requireSync: true },
  );

  protected readonly selectedDate = signal(new Date());
  private readonly selectedTour = signal(1);
  /** Why the day could not be fetched; nothing is known while it is on its way. */
  protected readonly failure = signal<string | null | undefined>(undefined);
  protected readonly isSending = busySignal();

  /**
   * Built from a number on purpose: the timer ticks each minute, but equal numbers do not notify,
   * so a new Date arises only after midnight. A Date in the signal would differ at each tick and
   * recompute all that depends on it.
   */
  protected readonly maxDate = computed(() => new Date(this.today()));
  /**
   * Counted back from today: 7 on 10 March gives 3 March. A setting that is missing, 0, negative
   * or not a number sets no limit.
   */
  protected readonly minDate = computed(() => {
    const days = Number(this.configs()?.maxNumberOfDaysInThePast ?? 0);
    return days > 0 ? subDays(this.maxDate(), days) : undefined;
  });

  protected readonly viewModel = computed(() => {
    // These four values are not passed on. Reading them makes the view model be computed again
    // when the day, the language, the unit or the texts of the server change.
    this.today();
    this.language();
    this.distanceUnit();
    this.serverTexts();
    return this.formatter.viewModelOf(this.entries(), this.selectedDate(), this.selectedTour());
  });

  constructor() {
    super();
    titleScreen(this.currentActivity, 'worker_journal_header_title');
    offerButtons(
      this.currentActivity,
      () => [
        {
          type: 'action',
          id: 'workerJournalForceRefresh',
          label: 'worker_journal_refresh_warning_header',
          iconName: 'sync',
        },
      ],
      () => void this.fetch((day) => this.journal.refreshWorkerJournalEntriesForDate(day)),
    );
    // The first fetch is for the day on which the screen was opened. That day stays selected when
    // midnight passes; only the upper bound moves on.
    void this.load();
  }

  /**
   * The date has to be set before loading, because the fetch takes the day from the signal. The
   * tour goes back to 1, since a number chosen on one day need not exist on another.
   */
  protected onDateChange(date: Date): void {
    this.selectedDate.set(date);
    this.selectedTour.set(1);
    void this.load();
  }

  /**
   * Needs no fetch: the entries are loaded by day, and the view model picks the tour out of them.
   */
  protected onTourChange(tourNr: number): void {
    this.selectedTour.set(tourNr);
  }

  protected onSendEntries(): Promise<void> {
    return this.isSending.during(() => this.journal.sendJournalEntries(this.selectedDate()));
  }

  private load(): Promise<void> {
    return this.fetch((day) => this.journal.loadWorkerJournalEntriesForDate(day));
  }

  /**
   * Loading and refreshing differ only in the function passed in, which resolves to the failure,
   * or to null if there is none.
   */
  private async fetch(from: (day: Date) => Promise<string | null>): Promise<void> {
    const day = this.selectedDate();
    // Back to unknown first, so that the failure of an earlier attempt does not stand there while
    // the new one is on its way.
    this.failure.set(undefined);
    const failure = await from(day);
    // Compares the Date objects and not their days. If somebody goes from the 4th to the 5th
    // before the 4th has answered, the late answer is dropped and cannot overwrite that of the
    // 5th. Going back to the 4th brings a new object, so the older answer is dropped then as well.
    if (day === this.selectedDate()) this.failure.set(failure);
  }
}
