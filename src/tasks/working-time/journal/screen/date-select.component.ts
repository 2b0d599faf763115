/*
 * Moves a date by one day with two arrow buttons, or sets it to any day through a date field. No
 * date is kept here: the parent hands in the selected day, both ways of changing it end in the
 * same output, and a new day shows only once the parent has passed it back in. The optional bounds
 * disable the arrows and are handed on to the date field.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { addDays, isSameDay, startOfDay } from 'date-fns';
import { DateFormatter } from '../../../../platform/format/date-formatter';
import { InputDatetimeComponent } from '../../../../widgets/forms/input-datetime.component';

/** Goes from day to day, or to any day of the calendar. */
@Component({
  selector: 'oxel-date-select',
  imports: [InputDatetimeComponent, TranslocoPipe],
  template: `
    <oxel-button
      fill="clear"
      data-each-tap
      data-test-id="oxel-date-select-decrease"
      [attr.aria-label]="nameOfDay(-1)"
      [disabled]="isFirstDay()"
      (buttonClick)="stepDate(-1)"
    >
      <oxel-icon slot="icon-only" name="chevron-back-outline" />
    </oxel-button>
    <oxel-input-datetime
      presentation="date"
      [label]="'global_label_date' | transloco"
      [inputValue]="selectedDate().toISOString()"
      [minValue]="minDate()?.toISOString()"
      [maxValue]="maxDate()?.toISOString()"
      (valueChanged)="updateDateValue($event.detail.value)"
    />
    <oxel-button
      fill="clear"
      data-each-tap
      data-test-id="oxel-date-select-increase"
      [attr.aria-label]="nameOfDay(1)"
      [disabled]="isLastDay()"
      (buttonClick)="stepDate(1)"
    >
      <oxel-icon slot="icon-only" name="chevron-forward-outline" />
    </oxel-button>
  `,
  styles: `
    :host {
      /* As the title of a bar, but in one line between the arrows. */
      --look-text-field-value: 600 min(1.25rem, 8vw) / 1.5rem var(--ion-font-family);

      display: flex;
      gap: var(--size-M);
      align-items: center;
      justify-content: space-between;
      color: var(--look-link);
    }

    /* The whole line between the arrows opens the calendar. */
    oxel-input-datetime {
      --input-datetime-height: var(--look-touch-usual);

      position: relative;
      flex: 1;
      min-width: 0;
      text-align: center;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateSelectComponent {
  private readonly dates = inject(DateFormatter);

  readonly selectedDate = input.required<Date>();
  readonly minDate = input<Date>();
  readonly maxDate = input<Date>();
  readonly dateSelected = output<Date>();

  /**
   * Both dates are cut to midnight, so the time of day plays no part: with 5 March 14:00 selected
   * and 5 March 00:00 as the earliest, the back arrow is off. Without a lower bound it stays on.
   */
  protected readonly isFirstDay = computed(() => {
    const earliest = this.minDate();
    return earliest !== undefined && startOfDay(this.selectedDate()) <= startOfDay(earliest);
  });
  protected readonly isLastDay = computed(() => {
    const latest = this.maxDate();
    return latest !== undefined && startOfDay(this.selectedDate()) >= startOfDay(latest);
  });

  /**
   * Gives each arrow an aria-label with the date it leads to, since the button itself shows only
   * an icon.
   */
  protected nameOfDay(days: number): string {
    return this.dates.formatDate(addDays(this.selectedDate(), days));
  }

  /**
   * The bounds are not looked at here; the disabled arrows are what keeps a step within them.
   */
  protected stepDate(days: number): void {
    this.dateSelected.emit(addDays(this.selectedDate(), days));
  }

  protected updateDateValue(value: string): void {
    const date = new Date(value);
    // A value on the day already selected is dropped, so that a different time of day alone does
    // not reach the parent as a new date.
    if (!isSameDay(date, this.selectedDate())) this.dateSelected.emit(date);
  }
}
