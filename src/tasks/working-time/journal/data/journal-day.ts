import { isSameDay, isToday } from 'date-fns';
import { isSetDate } from '../../../../core/dates/date-tests';
import { dayOfOffice } from '../../../../core/dates/office-days';
import type { MobileWorkerJournalEntry } from '../../../../core/entities/entity-types';

type Entries = readonly MobileWorkerJournalEntry[];

export function entriesOfDay(entries: Entries, day: Date): MobileWorkerJournalEntry[] {
  return entries.filter(({ Date: date }) => isSetDate(date) && isSameDay(dayOfOffice(date), day));
}

/** Only what is finished and has not been sent yet. */
export function canBeSubmitted(entries: Entries, day: Date): boolean {
  return entries.length > 0 && !isToday(day) && !hasUnfinishedTours(entries) && !hasAlreadyBeenSent(entries);
}

/** The server keeps the entries of a day from its closing time on; before, they have no number of its own. */
export function hasUnfinishedTours(entries: Entries): boolean {
  return entries.some(({ Nr }) => Nr < 1);
}

export function hasAlreadyBeenSent(entries: Entries): boolean {
  return entries.some(wasSent);
}

export function wasSent({ Modified }: MobileWorkerJournalEntry): boolean {
  return isSetDate(Modified);
}

/** A distance of 0 is one, too. */
export function hasReportedDistance({ ReportedDistance = -1 }: MobileWorkerJournalEntry): boolean {
  return ReportedDistance >= 0;
}
