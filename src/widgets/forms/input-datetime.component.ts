import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  forwardRef,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { type ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { IonPopover } from '@ionic/angular/ion-popover';
import { TranslocoPipe } from '@jsverse/transloco';
import { toLocalIsoSeconds } from '../../core/dates/iso-texts';
import { readDate } from '../../core/dates/server-dates';
import { noop } from '../../core/utility/functions/functions';
import { createUuid } from '../../core/utility/values/uuid';
import { type DateTimePart, FormatDateTimePipe } from './format-date-time.pipe';
import { LocaleDatetimeDirective } from './locale-datetime.directive';

export interface DateTimeChange {
  readonly detail: { readonly value: string };
}

/** A field for a date or a time, which opens a calendar or a clock. Holds local texts: 2024-03-05T14:30:00+01:00. */
@Component({
  selector: 'oxel-input-datetime',
  imports: [FormatDateTimePipe, IonDatetime, IonPopover, LocaleDatetimeDirective, TranslocoPipe],
  templateUrl: './input-datetime.component.html',
  styleUrl: './input-datetime.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => InputDatetimeComponent), multi: true },
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InputDatetimeComponent implements ControlValueAccessor {
  readonly id = input(createUuid());
  readonly disabled = input(false);
  /** Now, unless the host says otherwise; the empty text for no date at all. */
  readonly inputValue = input(new Date().toISOString());
  readonly minValue = input<string>();
  readonly maxValue = input<string>();
  readonly presentation = input<DateTimePart>('date-time');
  /** What a screen reader says before the value. */
  readonly label = input<string>();

  readonly valueChanged = output<DateTimeChange>();

  protected readonly isDisabled = linkedSignal(() => this.disabled());
  protected readonly value = linkedSignal(() => toLocalText(this.inputValue()));
  protected readonly isTime = computed(() => this.presentation() === 'time');
  protected readonly min = computed(() => toLocalText(this.minValue()) || undefined);
  protected readonly max = computed(() => toLocalText(this.maxValue()) || undefined);
  private tellForm: (value: string) => void = noop;

  /** A form without a value leaves the field as it is. */
  writeValue(value: string | Date | null): void {
    if (value !== null) this.value.set(toLocalText(value));
  }

  registerOnChange(tellForm: (value: string) => void): void {
    this.tellForm = tellForm;
  }

  registerOnTouched(): void {}

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled.set(isDisabled);
  }

  /** With the tap on a day all is said, unless a time belongs to it. */
  protected isOfDay(tap: Event): boolean {
    const [target] = tap.composedPath();
    return (
      this.presentation() === 'date' && target instanceof Element && target.closest('.calendar-day') !== null
    );
  }

  protected pick(picked: string): void {
    const value = toLocalText(picked);
    this.value.set(value);
    this.valueChanged.emit({ detail: { value } });
    this.tellForm(value);
  }
}

/** The empty text for what is no date. */
function toLocalText(value: string | Date | undefined): string {
  return value ? toLocalIsoSeconds(value instanceof Date ? value : readDate(value)) : '';
}
