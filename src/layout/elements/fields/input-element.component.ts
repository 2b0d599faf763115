import { ChangeDetectionStrategy, Component, computed, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { FormatService } from '../../../expressions/services/format.service';
import { FieldComponent, type FieldConfig } from './field.component';
import { FormFieldComponent } from './form-field.component';
import { recordFieldKind } from './record-field-kind';

interface InputElementConfig extends FieldConfig {
  readonly entity: string;
  readonly field: string;
}

/** Edits one field of a record. A line below tells what the record holds when somebody else has changed it meanwhile. */
@Component({
  selector: 'oxel-input-element',
  imports: [FieldComponent, TranslocoPipe],
  template: `
    @if (isShown() && inputControl(); as control) {
      <oxel-form-field
        [element]="elementTemplate()"
        [control]="control"
        [kind]="kind()!"
        [label]="label()"
        [mandatory]="isMandatory()"
      >
        @if (conflict(); as conflict) {
          <p class="oxel-field-message warning">
            <oxel-icon name="warning-outline" />{{
              'layout_elements_input_element_conflict_warning' | transloco
            }}
            {{ conflict.value }}
          </p>
        }
      </oxel-form-field>
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InputElementComponent extends FormFieldComponent<InputElementConfig> {
  private readonly formatter = inject(FormatService);

  /** Null for a field that no record has: then there is nothing to fill in. */
  private readonly recordField = computed(() => this.layoutForm.recordFieldOf(this.elementTemplate()));

  protected readonly kind = computed(() => {
    const definition = this.recordField()?.definition;
    return definition && recordFieldKind(definition);
  });
  protected readonly conflict = computed(() => {
    const stored = this.recordField()?.changedByOthers();
    if (!stored) return null;
    return { value: this.formatter.format(stored.value, this.config().entity, this.config().field) };
  });
}
