import { inject, Pipe, type PipeTransform } from '@angular/core';
import { readDate } from '../../core/dates/server-dates';
import { DateFormatter } from '../../platform/format/date-formatter';

export type DateTimePart = 'date-time' | 'time-date' | 'date' | 'time' | 'month' | 'year' | 'month-year';

/** A date as its field shows it. A day without a time is that day here, whatever the time zone. */
// Not pure, since the language may change while a screen stays open.
@Pipe({ name: 'formatDateTime', pure: false })
export class FormatDateTimePipe implements PipeTransform {
  private readonly formatter = inject(DateFormatter);

  transform(value: string | Date, presentation: DateTimePart): string {
    const date = value instanceof Date ? value : readDate(value);
    switch (presentation) {
      case 'date-time':
      case 'time-date':
        return this.formatter.formatDateTimeShort(date);
      case 'time':
        return this.formatter.formatTime(date);
      case 'month':
        return this.formatter.formatMonth(date);
      case 'year':
        return this.formatter.formatYear(date);
      case 'month-year':
        return this.formatter.formatMonthYear(date);
      default:
        return this.formatter.formatDateShort(date);
    }
  }
}
