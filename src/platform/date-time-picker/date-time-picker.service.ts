import { inject, Injectable, Injector } from '@angular/core';
import { Store } from '@ngxs/store';
import { clamp, isSameDay } from 'date-fns';
import { isValidDate } from '../../core/dates/date-tests';
import { toLocalIsoSeconds } from '../../core/dates/iso-texts';
import { todayAtMidnight } from '../../core/dates/times-of-day';
import { selectLastStateChangeTimestamp } from '../../state/app/app.selectors';
import { FileLogService } from '../../storage/log/file-log.service';
import type { DateTimePickerOptions, DateTimePresentation } from './date-time-picker-options';
import { optionsForTimeOf } from './options-for-time-of';

/** Asks for a date and time, and knows when the technician has to be asked at all. */
@Injectable({ providedIn: 'root' })
export class DateTimePickerService {
  private readonly store = inject(Store);
  private readonly injector = inject(Injector);
  private readonly logFile = inject(FileLogService);

  static getDate(value: string | number | Date | null | undefined): Date | null {
    return value == null ? null : new Date(value);
  }

  /** When the technician last reported something. */
  getLastChange(): Date | null {
    const date = DateTimePickerService.getDate(this.store.selectSnapshot(selectLastStateChangeTimestamp));
    const lastChange = isValidDate(date) ? date : null;
    this.logFile.writeLogMessage(`getLastChange() returned '${lastChange}'`);
    return lastChange;
  }

  /**
   * The time of a report for the day: now, unless the day is another one or the last report lies ahead of the
   * clock. Then the technician picks it.
   */
  async optionalPickDateTime(day: Date, showTitle = false): Promise<Date> {
    const now = new Date();
    const lastChange = this.getLastChange();
    if (isSameDay(day, now) && !(lastChange && lastChange > now)) return now;
    const picked = await this.pickDateTime(optionsForTimeOf(day, now, lastChange, showTitle));
    this.logFile.writeLogMessage(`optionalPickDateTime() picker returned '${picked}'`);
    return picked ?? new Date();
  }

  pickDate(min: Date, max: Date): Promise<Date | null> {
    return this.pickDateTime({ min, max, defaultValue: min, disableCancel: true }, 'date');
  }

  /** Null when the user cancels. */
  async pickDateTime(
    { min, max, defaultValue, disableCancel = false, showTitle = false }: DateTimePickerOptions,
    presentation: DateTimePresentation = 'date-time',
  ): Promise<Date | null> {
    const today = todayAtMidnight();
    const value = today >= min && today <= max ? today : defaultValue;
    const [{ PopoverController }, { DateTimePickerPopoverComponent }] = await Promise.all([
      import('../overlays/popover-controller'),
      import('./date-time-picker-popover.component'),
    ]);
    const popover = await this.injector.get(PopoverController).create({
      component: DateTimePickerPopoverComponent,
      componentProps: {
        presentation,
        disableCancel,
        value: toLocalIsoSeconds(value),
        min: toLocalIsoSeconds(min),
        max: toLocalIsoSeconds(max),
        showTitle,
      },
      cssClass: 'auto-width-class',
      backdropDismiss: false,
    });
    await popover.present();
    const picked = DateTimePickerService.getDate((await popover.onDidDismiss<string | null>()).data);
    // The calendar knows no seconds: its earliest minute begins before the earliest time.
    return picked && clamp(picked, { start: min, end: max });
  }
}
