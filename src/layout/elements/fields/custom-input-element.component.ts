import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { CodeScanner } from '../../../platform/scanner/code-scanner';
import { FieldFrameComponent } from './field-frame.component';
import { FormFieldComponent, type FormFieldConfig } from './form-field.component';
import { InputElementErrorMessagesComponent } from './input-element-error-messages.component';

interface CustomInputConfig extends FormFieldConfig {
  readonly inputType?: string;
  readonly multiline?: boolean;
  readonly clearable?: boolean;
  readonly scannable?: boolean;
}

/** The browser's name of a type, and the last date: without one its fields take years of six digits. */
const fieldTypes = {
  text: { type: 'text' },
  number: { type: 'number' },
  date: { type: 'date', max: '9999-12-31' },
  time: { type: 'time' },
  datetime: { type: 'datetime-local', max: '9999-12-31T23:59' },
} as const;

/** A field for a text, a number, a date or a time. */
@Component({
  selector: 'oxel-custom-input-element',
  imports: [
    FieldFrameComponent,
    InputElementErrorMessagesComponent,
    IonInput,
    IonTextarea,
    ReactiveFormsModule,
  ],
  templateUrl: './custom-input-element.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomInputElementComponent extends FormFieldComponent<CustomInputConfig> {
  private readonly scanner = inject(CodeScanner);

  protected get fieldType(): {
    readonly type: (typeof fieldTypes)[keyof typeof fieldTypes]['type'];
    readonly max?: string;
  } {
    const { inputType = 'text' } = this.config();
    return Object.hasOwn(fieldTypes, inputType)
      ? fieldTypes[inputType as keyof typeof fieldTypes]
      : fieldTypes.text;
  }

  protected get canScan(): boolean {
    return this.config().scannable === true && !this.isLocked();
  }

  protected async scan(): Promise<void> {
    const code = await this.scanner.scan();
    if (code === undefined) return;
    this.inputControl()?.markAsDirty();
    this.inputControl()?.setValue(code);
  }
}
