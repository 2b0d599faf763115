import { inject, Injectable } from '@angular/core';
import { isSetDate } from '../../../core/dates/date-tests';
import { formatWithLocale } from '../../../core/dates/date-texts';
import type { TaskType } from '../../../core/entities/entity-types';
import { FormatService } from '../../../expressions/services/format.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import type { CustomerCallHistoryItem } from './customer-call-data.service';

/** A call as the table shows it. */
export interface CustomerCallHistoryRow {
  readonly [column: string]: unknown;
  readonly CallId?: number;
  readonly CallTypeLabel?: string;
  readonly TourDateString: string;
  readonly CallStatusLabel: unknown;
  readonly HasAttachment: string;
  readonly MaterialsUsed: string;
  readonly ServicesAdded: string;
  readonly ReportCount?: number;
}

/** Writes the calls of a customer in the language of the moment. */
@Injectable({ providedIn: 'root' })
export class HistoryRowsService {
  private readonly formatter = inject(FormatService);
  private readonly localization = inject(LocalizationService);

  localizeTasks(
    items: readonly CustomerCallHistoryItem[],
    taskTypes: readonly TaskType[],
  ): readonly CustomerCallHistoryRow[] {
    const labels = new Map(taskTypes.map((type) => [type.ID, labelOf(type)]));
    const yesNo = (value: unknown) =>
      this.localization.translate(value === true ? 'common_yes' : 'common_no');
    return sortByTourDateAndTourOrder(items).map((item) => ({
      CallId: item.CallId,
      CallTypeLabel: labels.get(item.CallTypeTag) || item.CallTypeTag,
      TourDateString: isSetDate(item.TourDate) ? formatWithLocale(item.TourDate, 'PPPP') : '',
      CallStatusLabel: this.formatter.format(item.CallStatus, 'Task', 'Status'),
      HasAttachment: yesNo(item.HasAttachment),
      MaterialsUsed: yesNo(item.MaterialsUsed),
      ServicesAdded: yesNo(item.ServicesAdded),
      ReportCount: item.ReportCount,
    }));
  }
}

/** The newest day first, each in the order of its tour. What has no date comes last. */
export function sortByTourDateAndTourOrder(
  items: readonly CustomerCallHistoryItem[],
): readonly CustomerCallHistoryItem[] {
  const time = ({ TourDate }: CustomerCallHistoryItem) => (isSetDate(TourDate) ? TourDate.getTime() : 0);
  return [...items].sort((a, b) => time(b) - time(a) || (a.TourOrder ?? 0) - (b.TourOrder ?? 0));
}

function labelOf(type: TaskType): string {
  return 'localizedLabel' in type ? String(type.localizedLabel ?? '') : '';
}
