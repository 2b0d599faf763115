import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { unescapeEntities } from '../../../core/utility/values/unescape-entities';
import { FieldComponent } from './field.component';
import type { ChoiceField } from './field-kind';
import { FormFieldComponent, type FormFieldConfig } from './form-field.component';

interface SelectConfig extends FormFieldConfig {
  readonly options?: readonly SelectOption[];
}

export interface SelectOption {
  readonly value: unknown;
  readonly label: string;
}

/** A choice of one from a list. */
@Component({
  selector: 'oxel-select',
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
export class SelectComponent extends FormFieldComponent<SelectConfig> {
  protected readonly kind = computed((): ChoiceField => ({
    kind: 'choice',
    choices: (this.config().options ?? []).map(({ value, label }) => ({
      value,
      label: unescapeEntities(label),
    })),
  }));
}
