import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  signal,
  ViewEncapsulation,
} from '@angular/core';
import type { FormControl } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { TranslocoPipe } from '@jsverse/transloco';
import { DisplaySymbol } from '../../../core/format/display-symbol';
import { clearNumbersFor, readTypedNumber, writeNumber } from '../../../core/format/typed-number';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { CodeScanner } from '../../../platform/scanner/code-scanner';
import { ChoicesOverFieldDirective } from '../../../widgets/forms/choices-over-field.directive';
import { GrowingFieldDirective } from '../../../widgets/forms/growing-field.directive';
import { InputDatetimeComponent } from '../../../widgets/forms/input-datetime.component';
import { NumberFieldDirective } from '../../../widgets/forms/number-field.directive';
import { controlState } from '../../form/control-state';
import { isRecordElement } from '../../form/form-elements';
import { numberOrDigits } from '../../form/number-or-digits';
import type { ElementTemplate } from '../../model/layout-template';
import type { FieldKind } from './field-kind';
import type { FormFieldConfig } from './form-field.component';
import { InputElementErrorMessagesComponent } from './input-element-error-messages.component';
import { isLong, LongChoicesDirective } from './long-choices.directive';

export interface FieldConfig extends FormFieldConfig {
  readonly clearable?: boolean;
  readonly pattern?: string;
  readonly scannable?: boolean;
}

interface InputEvent {
  readonly detail: { readonly value?: string | number | null; readonly event?: Event };
}

let drawnFields = 0;

/** So few characters before the end the technician is told how many are left. */
const nearTheEnd = 10;

/** The frame of a field with its label, what fills it, and below it what is wrong. */
@Component({
  selector: 'oxel-form-field',
  imports: [
    ChoicesOverFieldDirective,
    GrowingFieldDirective,
    InputDatetimeComponent,
    InputElementErrorMessagesComponent,
    IonInput,
    IonSelect,
    IonSelectOption,
    IonTextarea,
    LongChoicesDirective,
    NumberFieldDirective,
    TranslocoPipe,
  ],
  templateUrl: './field.component.html',
  styleUrl: './field.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldComponent {
  private readonly scanner = inject(CodeScanner);
  private readonly localization = inject(LocalizationService);

  readonly element = input.required<ElementTemplate<FieldConfig>>();
  readonly control = input.required<FormControl<unknown>>();
  readonly kind = input.required<FieldKind>();
  readonly label = input<string>();
  readonly mandatory = input(false);

  /** A screen reader says them with the field. Screens that are kept beside this one may have a field of its name. */
  protected readonly messagesId = `field-messages-${drawnFields++}`;

  /** The text as it was typed, and what the control was told of it: "1." on the way to "1.5" stays as it is. */
  private readonly typed = signal<{ readonly text: string; readonly value: unknown } | null>(null);

  protected readonly config = computed(() => this.element().config);
  private readonly state = computed(() => controlState(this.control())());
  protected readonly value = computed(() => this.state().value);
  protected readonly isDisabled = computed(() => this.state().disabled);
  protected readonly isMarkedWrong = computed(() => this.state().isMarkedWrong);

  protected readonly text = computed(() => {
    const [typed, value] = [this.typed(), this.value()];
    return typed && typed.value === value ? typed.text : this.write(value);
  });
  /** Of many choices the field needs only the one that it shows. */
  protected readonly drawnChoices = computed(() => {
    const kind = this.kind();
    if (kind.kind !== 'choice') return [];
    return isLong(kind.choices) ? kind.choices.filter(({ value }) => value === this.value()) : kind.choices;
  });
  private readonly mostDecimals = computed(() => {
    const kind = this.kind();
    return kind.kind === 'text' ? kind.mostDecimals : undefined;
  });
  protected readonly isNumber = computed(() => this.mostDecimals() !== undefined);
  /** How to write a number that can't be read. */
  protected readonly example = computed(() =>
    this.isNumber() && this.value() === null
      ? clearNumbersFor(this.typed()?.text ?? '', this.localization.getFormattingLocale())
      : undefined,
  );
  /** The date or the time with the rest that a picker wants. */
  protected readonly pickedMoment = computed(() => {
    const text = this.text();
    return text.includes(':') ? `1970-01-01T${text}` : text;
  });

  protected readonly canScan = computed(
    () => this.config().scannable === true && this.kind().kind === 'text' && !this.isDisabled(),
  );
  protected readonly hasFocus = signal(false);
  /**
   * Only the field that is typed in: a glove would empty the others. A form says so for all its fields, and means the short
   * ones.
   */
  protected readonly canBeCleared = computed(() => {
    const kind = this.kind();
    const isMeant = kind.kind === 'text' && (!kind.isLong || isRecordElement(this.element()));
    return this.hasFocus() && isMeant && this.config().clearable && this.text() !== '';
  });
  protected readonly remaining = computed(() => {
    const kind = this.kind();
    if (kind.kind !== 'text' || !kind.maxLength) return null;
    const [length, most] = [this.text().length, kind.maxLength];
    return most - length <= nearTheEnd ? { length, most } : null;
  });
  protected readonly star = DisplaySymbol.MANDATORY_INDICATOR;

  /** Browsers give no text for what is no date, but say so. */
  protected type({ detail: { value, event } }: InputEvent): void {
    const field = event?.target;
    const isUnreadable = field instanceof HTMLInputElement && field.validity.badInput;
    this.enter(String(value ?? ''), isUnreadable);
  }

  /** @param moment a local date and time, of which one part was picked */
  protected pick(moment: string): void {
    const [date, time] = moment.split('T');
    const kind = this.kind();
    this.change(kind.kind === 'picked' && kind.part === 'time' ? time.slice(0, 5) : date);
  }

  protected async scan(): Promise<void> {
    const code = await this.scanner.scan();
    if (code != null) this.enter(code);
  }

  protected change(value: unknown): void {
    const control = this.control();
    if (value === control.value) return;
    control.markAsDirty();
    control.setValue(value);
  }

  /** A keypad for numbers may lack the minus. */
  protected turnSign(): void {
    const text = this.text();
    this.enter(/^[-−]/.test(text) ? text.slice(1) : `-${text}`);
  }

  /** The cross goes with the text, but not the focus. */
  protected clear(frame: HTMLElement): void {
    this.enter('');
    frame.querySelector<HTMLElement>('input, textarea')?.focus();
  }

  protected leave(): void {
    this.control().markAsTouched();
  }

  /** A number's control holds a number; null stands for what was entered and can't be read. */
  private enter(text: string, isUnreadable = false): void {
    const value = isUnreadable ? null : this.read(text);
    this.typed.set({ text, value });
    this.change(value);
  }

  private read(text: string): unknown {
    if (!this.isNumber()) return text;
    if (!text.trim()) return '';
    const locale = this.localization.getFormattingLocale();
    return numberOrDigits(text, readTypedNumber(text, locale, this.mostDecimals()));
  }

  private write(value: unknown): string {
    return this.isNumber() && typeof value === 'number'
      ? writeNumber(value, this.localization.getFormattingLocale())
      : String(value ?? '');
  }
}
