import { Pipe, type PipeTransform } from '@angular/core';
import { autoFormatDate } from '../../core/dates/date-texts';

/** Dates and times as the user of the language writes them; other values stay as they are. */
@Pipe({ name: 'localizeDateTimeString' })
export class LocalizeDateTimeStringPipe implements PipeTransform {
  readonly transform: (value: unknown) => unknown = autoFormatDate;
}
