import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { unescapeEntities } from '../../../core/utility/values/unescape-entities';
import { ChoicesOverFieldDirective } from '../../../widgets/forms/choices-over-field.directive';
import { FieldFrameComponent } from './field-frame.component';
import { FormFieldComponent, type FormFieldConfig } from './form-field.component';
import { InputElementErrorMessagesComponent } from './input-element-error-messages.component';

interface SelectConfig extends FormFieldConfig {
  readonly options?: readonly SelectOption[];
}

interface SelectOption {
  readonly value: unknown;
  readonly label: string;
}

/** A choice of one from a list. */
@Component({
  selector: 'oxel-select',
  imports: [
    ChoicesOverFieldDirective,
    FieldFrameComponent,
    InputElementErrorMessagesComponent,
    IonSelect,
    IonSelectOption,
    ReactiveFormsModule,
  ],
  template: `
    @if (isShown() && inputControl(); as control) {
      <oxel-field-frame [label]="label()" [icon]="config().prefixIcon" [mandatory]="isMandatory()">
        <ion-select
          oxelChoicesOverField
          interface="popover"
          [formControl]="control"
          [id]="elementTemplate().outputId"
          [attr.data-test-id]="elementTemplate().outputId"
          [attr.aria-label]="label()"
          [attr.aria-required]="!!config().required"
        >
          @for (option of options(); track option.value) {
            <ion-select-option [value]="option.value">{{ option.label }}</ion-select-option>
          }
        </ion-select>
        <oxel-input-element-error-messages below [inputControl]="control" />
      </oxel-field-frame>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectComponent extends FormFieldComponent<SelectConfig> {
  protected readonly options = computed(() =>
    (this.config().options ?? []).map(({ value, label }) => ({ value, label: unescapeEntities(label) })),
  );
}
