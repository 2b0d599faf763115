import { Pipe, type PipeTransform } from '@angular/core';
import { isSetDate } from '../../../../core/dates/date-tests';
import { formatWithLocale } from '../../../../core/dates/date-texts';

/** "14:05"; dashes in place of a time that nobody has entered. */
@Pipe({ name: 'dateTimeToTimeOfDay' })
export class DateTimeToTimeOfDayPipe implements PipeTransform {
  transform(date: Date | null | undefined): string {
    return isSetDate(date) ? formatWithLocale(date, 'HH:mm') : '-- : --';
  }
}
