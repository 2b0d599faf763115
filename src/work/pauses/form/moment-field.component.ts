import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  computed,
  input,
  output,
} from '@angular/core';
import { InputDatetimeComponent } from '../../../widgets/forms/input-datetime.component';

/** The day or the time of a pause, in the frame of a field. */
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
        [minValue]="earliest()?.toISOString()"
        [inputValue]="text()"
        (valueChanged)="momentChange.emit(toDate($event.detail.value))"
      />
      <oxel-icon [name]="part() === 'date' ? 'calendar-outline' : 'time-outline'" />
    </div>
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MomentFieldComponent {
  readonly label = input.required<string>();
  readonly part = input.required<'date' | 'time'>();
  readonly moment = input.required<Date>();
  readonly earliest = input<Date | null>(null);
  readonly disabled = input(false);
  readonly testId = input<string>();
  readonly momentChange = output<Date>();

  protected readonly text = computed(() => this.moment().toISOString());

  protected toDate(text: string): Date {
    return new Date(text);
  }
}
