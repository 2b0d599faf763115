import { inject, Injectable } from '@angular/core';
import { isToday } from 'date-fns';
import type { MobileWorkerJournalEntry } from '../../../../core/entities/entity-types';
import { sortBy } from '../../../../core/utility/records/lists';
import { DateFormatter } from '../../../../platform/format/date-formatter';
import { DistanceUnitService } from '../../../../platform/format/distance-unit.service';
import { DurationFormatter } from '../../../../platform/format/duration-formatter';
import { LocalizationService } from '../../../../platform/localisation/localization.service';
import { EntityTranslationService } from '../../../../state/entities/entity-translation.service';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import {
  canBeSubmitted,
  entriesOfDay,
  hasAlreadyBeenSent,
  hasReportedDistance,
  hasUnfinishedTours,
  wasSent,
} from './journal-day';
import { appearanceOfJournalType, WorkerJournalType } from './worker-journal-type';

/** An entry with its texts as the user reads them. */
export interface FormattedWorkerJournalEntry extends MobileWorkerJournalEntry {
  readonly JournalTypeName: string;
  readonly JournalTypeIcon: string;
  readonly JournalTypeColor: { readonly background: string; readonly text: string };
  /** The technician may correct it now. */
  readonly Editable: boolean;
  readonly FormattedBegin: string;
  readonly FormattedDuration: string;
  readonly FormattedPlannedDistance?: string;
  readonly FormattedReportedDistance?: string;
  readonly FormattedDistanceUnit: string;
}

/** A tour of a day in the journal. */
export interface WorkerJournalViewModel {
  readonly tourNr: number;
  /** Of a day with several tours. */
  readonly tourNrs?: readonly number[];
  readonly summaryEntry?: FormattedWorkerJournalEntry;
  readonly entries: readonly FormattedWorkerJournalEntry[];
  readonly canBeSubmitted: boolean;
  /** Why the day can't be changed. */
  readonly warningText?: string;
  readonly journalSentInfo?: string;
}

const { Absence_Job_Related, Absence_Non_Job_Related, DriverLog, Travel_First, Travel_Job, Travel_Last } =
  WorkerJournalType;
const drives: readonly (number | undefined)[] = [Travel_First, Travel_Job, Travel_Last, DriverLog];
const absences: readonly (number | undefined)[] = [Absence_Job_Related, Absence_Non_Job_Related];

/** The breaks of a tour stand among the types of absences. */
const namesOfBreaks: Readonly<Record<number, string>> = {
  1000: 'global_label_pause1',
  1001: 'global_label_pause2',
  1002: 'global_label_pause3',
};

/** Writes the journal of a day in the language and the units of the user. */
@Injectable({ providedIn: 'root' })
export class WorkerJournalFormatterService {
  private readonly localization = inject(LocalizationService);
  private readonly entityTranslations = inject(EntityTranslationService);
  private readonly entityData = inject(EntityDataService);
  private readonly dates = inject(DateFormatter);
  private readonly distances = inject(DistanceUnitService);
  private readonly durations = inject(DurationFormatter);

  /** @param wantedTour the first tour is shown on a day that lacks it */
  viewModelOf(
    journal: readonly MobileWorkerJournalEntry[],
    day: Date,
    wantedTour: number,
  ): WorkerJournalViewModel {
    const ofDay = entriesOfDay(journal, day);
    const tourNrs = [...new Set(ofDay.map(({ TourNr = 0 }) => TourNr))].sort();
    const tourNr = tourNrs.includes(wantedTour) ? wantedTour : (tourNrs[0] ?? wantedTour);
    const ofTour = sortBy(
      ofDay.filter(({ TourNr = 0 }) => TourNr === tourNr),
      'Date',
      'Begin',
    );
    const summary = ofTour.find(({ JournalType }) => JournalType === DriverLog);
    return {
      tourNr,
      tourNrs: tourNrs.length > 1 ? tourNrs : undefined,
      summaryEntry: summary && this.formatWorkerJournalEntry(summary),
      entries: ofTour
        .filter(({ JournalType }) => JournalType !== DriverLog)
        .map((entry) => this.formatWorkerJournalEntry(entry)),
      canBeSubmitted: canBeSubmitted(ofTour, day),
      warningText: this.getWarningText(ofTour, day),
      journalSentInfo: this.journalSentInfo(ofTour),
    };
  }

  private formatWorkerJournalEntry(entry: MobileWorkerJournalEntry): FormattedWorkerJournalEntry {
    const { JournalType, PlannedDistance = 0, ReportedDistance = 0, Begin, Duration = 0 } = entry;
    const { icon, color } = appearanceOfJournalType(JournalType);
    const isReported = hasReportedDistance(entry);
    const isDrive = drives.includes(JournalType) || isReported;
    return {
      ...entry,
      JournalTypeName: this.getJournalTypeName(entry),
      JournalTypeIcon: icon,
      JournalTypeColor: color,
      Editable: entry.Editable === true && !wasSent(entry) && entry.Nr > 0,
      FormattedBegin: Begin ? this.dates.formatTime(Begin) : '',
      FormattedDuration: this.durations.formatMinutes(Duration),
      FormattedPlannedDistance: isDrive ? this.distances.getFormattedDistance(PlannedDistance) : undefined,
      FormattedReportedDistance: isReported
        ? this.distances.getFormattedDistance(ReportedDistance)
        : undefined,
      FormattedDistanceUnit: this.distances.getUnitLabel(),
    };
  }

  private getWarningText(entries: readonly MobileWorkerJournalEntry[], day: Date): string | undefined {
    if (isToday(day)) return this.localization.translate('worker_journal_not_editable_today_hint');
    return hasUnfinishedTours(entries)
      ? this.localization.translate('worker_journal_unfinished_tours_hint')
      : undefined;
  }

  private journalSentInfo(entries: readonly MobileWorkerJournalEntry[]): string | undefined {
    if (!hasAlreadyBeenSent(entries)) return undefined;
    const sentAt = (entries.find(wasSent) ?? entries[0]).Modified;
    return this.localization.translate({
      key: 'worker_journal_sent_entries_info',
      JournalCount: String(entries.length),
      JournalDate: sentAt ? this.dates.formatDateTime(sentAt) : '',
    });
  }

  private getJournalTypeName(entry: MobileWorkerJournalEntry): string {
    const { name } = appearanceOfJournalType(entry.JournalType);
    const ownName = absences.includes(entry.JournalType) ? this.getCustomAbsenceName(entry) : undefined;
    return ownName ?? (name && this.localization.translate(name));
  }

  /** An absence type without a text of the server's has an empty name. */
  private getCustomAbsenceName(entry: MobileWorkerJournalEntry): string | undefined {
    const { AbsenceType: type = 0, AbsenceTypeNr: interruptionType = 0 } = entry;
    if (Object.hasOwn(namesOfBreaks, type)) return this.localization.translate(namesOfBreaks[type]);
    const absence = this.entityData.getAllEntityItems('AbsenceType').find(({ NR }) => NR === type);
    if (absence) return this.entityTranslations.getTranslation(absence.LocalizationID ?? '');
    if (interruptionType <= 0) return undefined;
    const types = this.entityData.getAllEntityItems('InterruptionType');
    return types.find(({ Nr }) => Nr === interruptionType)?.Name;
  }
}
