import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { FieldComponent, type FieldConfig } from './field.component';
import type { TextField } from './field-kind';
import { FormFieldComponent } from './form-field.component';

interface CustomInputConfig extends FieldConfig {
  readonly inputType?: string;
  readonly multiline?: boolean;
}

const kinds: Readonly<Record<string, TextField>> = {
  text: { kind: 'text', inputType: 'text' },
  number: { kind: 'text', inputType: 'text', mostDecimals: Infinity },
  date: { kind: 'text', inputType: 'date', icon: 'calendar-outline', max: '9999-12-31' },
  time: { kind: 'text', inputType: 'time', icon: 'time-outline' },
  datetime: { kind: 'text', inputType: 'datetime-local', icon: 'calendar-outline', max: '9999-12-31T23:59' },
};

/** A field for a text, a number, a date or a time. */
@Component({
  selector: 'oxel-custom-input-element',
  imports: [FieldComponent],
  template: `
    @if (isShown() && inputControl(); as control) {
      <oxel-form-field
        [element]="elementTemplate()"
        [control]="control"
        [kind]="kind()"
        [label]="label()"
        [mandatory]="isMandatory()"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomInputElementComponent extends FormFieldComponent<CustomInputConfig> {
  protected readonly kind = computed((): TextField => {
    const { inputType = '', multiline } = this.config();
    const kind = Object.hasOwn(kinds, inputType) ? kinds[inputType] : kinds['text'];
    return { ...kind, isLong: multiline === true };
  });
}
