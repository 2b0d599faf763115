import { inject, Injectable, Injector } from '@angular/core';
import { clamp } from 'date-fns';
import { toLocalIsoSeconds } from '../../core/dates/iso-texts';
import { todayAtMidnight } from '../../core/dates/times-of-day';
import type { DateTimePickerOptions, DateTimePresentation } from './date-time-picker-options';

/** Asks for a date and time. */
@Injectable({ providedIn: 'root' })
export class DateTimePickerService {
  private readonly injector = inject(Injector);

  static getDate(value: string | number | Date | null | undefined): Date | null {
    return value == null ? null : new Date(value);
  }

  /** Opens on today, where that can be picked. */
  pickDate(min: Date, max: Date): Promise<Date | null> {
    const today = todayAtMidnight();
    const defaultValue = today >= min && today <= max ? today : min;
    return this.pickDateTime({ min, max, defaultValue, disableCancel: true }, 'date');
  }

  /** Null when the user cancels. */
  async pickDateTime(
    { min, max, defaultValue, disableCancel = false, showTitle = false }: DateTimePickerOptions,
    presentation: DateTimePresentation = 'date-time',
  ): Promise<Date | null> {
    const [{ PopoverController }, { DateTimePickerPopoverComponent }] = await Promise.all([
      import('../overlays/popover-controller'),
      import('./date-time-picker-popover.component'),
    ]);
    const popover = await this.injector.get(PopoverController).create({
      component: DateTimePickerPopoverComponent,
      componentProps: {
        presentation,
        disableCancel,
        value: toLocalIsoSeconds(defaultValue),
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
