import { inject, Injectable } from '@angular/core';
import { toLocalIsoDay } from '../../core/dates/iso-texts';
import { formatDate } from '../../core/format/locale-texts';
import { LocalizationService } from '../localisation/localization.service';

/** Dates as the user of the active language writes them; no valid date gives the empty text. */
@Injectable({ providedIn: 'root' })
export class DateFormatter {
  private readonly localization = inject(LocalizationService);

  format(date: Date, options: Intl.DateTimeFormatOptions): string {
    return formatDate(date, this.localization.getFormattingLocale(), options);
  }

  formatDateTime(date: Date): string {
    return this.format(date, {
      weekday: 'short',
      year: 'numeric',
      month: 'short',
      day: 'numeric',
      hour: '2-digit',
      minute: '2-digit',
    });
  }

  formatDateTimeShort(date: Date): string {
    return this.format(date, {
      year: '2-digit',
      month: '2-digit',
      day: '2-digit',
      hour: '2-digit',
      minute: '2-digit',
    });
  }

  formatDate(date: Date): string {
    return this.format(date, { dateStyle: 'full' });
  }

  formatDateShort(date: Date): string {
    return this.format(date, { dateStyle: 'short' });
  }

  formatTime(date: Date): string {
    return this.format(date, { timeStyle: 'short' });
  }

  formatTimeFromTo(from: Date, to: Date): string {
    return `${this.formatTime(from)} - ${this.formatTime(to)}`;
  }

  formatDateAsIso8601(date: Date): string {
    return toLocalIsoDay(date);
  }

  formatMonth(date: Date): string {
    return this.format(date, { month: 'long' });
  }

  formatYear(date: Date): string {
    return this.format(date, { year: 'numeric' });
  }

  formatMonthYear(date: Date): string {
    return this.format(date, { month: 'long', year: 'numeric' });
  }

  formatDayMonthYearShort(date: Date): string {
    return this.format(date, { day: '2-digit', month: '2-digit', year: '2-digit' });
  }
}
