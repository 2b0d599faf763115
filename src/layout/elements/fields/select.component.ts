import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { choicesFor, type SelectOption } from './choices-for';
import { FieldComponent } from './field.component';
import type { ChoiceField } from './field-kind';
import { FormFieldComponent, type FormFieldConfig } from './form-field.component';

interface SelectConfig extends FormFieldConfig {
  readonly options?: readonly SelectOption[];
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
  private readonly value = computed(() => this.state()?.value);
  protected readonly kind = computed((): ChoiceField => ({
    kind: 'choice',
    choices: choicesFor(this.config().options, [this.value()]),
  }));
}
