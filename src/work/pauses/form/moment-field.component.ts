/*
 * Shows one Date as either a day or a time and emits a new Date when the user picks another. The
 * wrapped input speaks in ISO text, so the value and its bounds become such text on the way in and
 * are parsed on the way out. The field stores nothing: the parent has to feed the emitted Date
 * back in.
 */
import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  computed,
  input,
  output,
} from '@angular/core';
import { InputDatetimeComponent } from '../../../widgets/forms/input-datetime.component';

/** A day or a time, in the frame of a field. */
@Component({
  selector: 'oxel-moment-field',
  imports: [InputDatetimeComponent],
  template: `
    <div class="oxel-field">
      <oxel-label-ion position="stacked" aria-hidden="true">{{ label() }}</oxel-label-ion>
      <oxel-input-datetime
        [attr.data-test-id]="testId()"
        [label]="label()"
        [presentation]="part()"
        [disabled]="disabled()"
        [class.ion-invalid]="isWrong()"
        [class.ion-touched]="isWrong()"
        [minValue]="earliest()?.toISOString()"
        [maxValue]="latest()?.toISOString()"
        [inputValue]="text()"
        (valueChanged)="momentChange.emit(toDate($event.detail.value))"
      />
      <oxel-icon [name]="part() === 'date' ? 'calendar-outline' : 'time-outline'" />
    </div>
  `,
  styles: `
    :host {
      display: block;
      container-type: inline-size;
    }

    /* Two fields side by side need their room for the value. */
    @container (width < 200px) {
      oxel-icon {
        display: none;
      }
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MomentFieldComponent {
  readonly label = input.required<string>();
  readonly part = input.required<'date' | 'time'>();
  readonly moment = input.required<Date>();
  /**
   * Null means no bound, as the optional call then passes undefined on.
   */
  readonly earliest = input<Date | null>(null);
  readonly latest = input<Date | null>(null);
  /** It doesn't go together with another field. */
  readonly isWrong = input(false);
  readonly disabled = input(false);
  readonly testId = input<string>();
  /**
   * Carries a full Date even where only a day or a time is shown, so the parent decides which half
   * counts.
   */
  readonly momentChange = output<Date>();

  /**
   * An invalid Date would throw here, so the parent must pass a real moment.
   */
  protected readonly text = computed(() => this.moment().toISOString());

  protected toDate(text: string): Date {
    return new Date(text);
  }
}
