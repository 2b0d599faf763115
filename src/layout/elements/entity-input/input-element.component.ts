import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  inject,
  signal,
  untracked,
} from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { TranslocoPipe } from '@jsverse/transloco';
import { distinctUntilChanged, map } from 'rxjs';
import { toLocalIsoSeconds } from '../../../core/dates/iso-texts';
import { DataType } from '../../../core/entities/data-type';
import type { EntityRecord } from '../../../core/entities/entity-slice';
import { FormatService } from '../../../expressions/services/format.service';
import { CodeScanner } from '../../../platform/scanner/code-scanner';
import { EntityDefinitionsService } from '../../../state/entities/entity-definitions.service';
import { FileLogService } from '../../../storage/log/file-log.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { ChoicesOverFieldDirective } from '../../../widgets/forms/choices-over-field.directive';
import { InputDatetimeComponent } from '../../../widgets/forms/input-datetime.component';
import { TypedValuesService } from '../../form/typed-values.service';
import { CommunicationService } from '../../messages/communication.service';
import { isEmptyValue, isSameValue, isSetDate } from '../../model/field-values';
import { placeOf } from '../../model/layout-context';
import type { ElementConfig, LayoutCondition } from '../../model/layout-template';
import { FieldFrameComponent } from '../fields/field-frame.component';
import { LayoutElementComponent } from '../layout-element.component';
import { fieldControlOf } from './field-control';
import { isWholeNumber, readTypedValue, textToEdit, type TypedValue } from './typed-value';

interface InputElementConfig extends ElementConfig {
  readonly entity: string;
  readonly field: string;
  readonly required?: boolean;
  readonly clearable?: boolean;
  readonly pattern?: string;
  readonly scannable?: boolean;
  readonly disableIf?: LayoutCondition;
}

interface Edit extends TypedValue {
  /** What the record held when the technician began. */
  readonly over: unknown;
}

/** So few characters before the end the technician is told how many are left. */
const nearTheEnd = 10;

/**
 * Edits one field of a record. The field follows the record until the technician changes it; from then on what was typed
 * stays, and a line below tells what the record holds meanwhile. The layout learns each value at once.
 */
@Component({
  selector: 'oxel-input-element',
  imports: [
    ChoicesOverFieldDirective,
    FieldFrameComponent,
    InputDatetimeComponent,
    IonInput,
    IonSelect,
    IonSelectOption,
    IonTextarea,
    TranslocoPipe,
  ],
  templateUrl: './input-element.component.html',
  styleUrl: './input-element.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InputElementComponent extends LayoutElementComponent<InputElementConfig> {
  private readonly communication = inject(CommunicationService);
  private readonly definitions = inject(EntityDefinitionsService);
  private readonly entityData = inject(EntityDataService);
  private readonly formatter = inject(FormatService);
  private readonly logFile = inject(FileLogService);
  private readonly scanner = inject(CodeScanner);
  private readonly typedValues = inject(TypedValuesService);

  private readonly isDisabled = this.followCondition((config) => config.disableIf);
  private readonly stored = this.follow(() => {
    const { entity, field } = this.config();
    return this.entityData.selectActive(this.context(), entity).pipe(
      map((record: EntityRecord | null) => record?.[field] ?? null),
      distinctUntilChanged(isSameValue),
    );
  });
  private readonly edit = signal<Edit | null>(null);
  private readonly isTouched = signal(false);

  private readonly field = computed(() =>
    this.definitions.getField(this.config().entity, this.config().field),
  );
  private readonly type = computed(() => this.field()?.type ?? DataType.TString);
  /** Null for a field that no record has: then there is nothing to fill in. */
  protected readonly control = computed(() => {
    const field = this.field();
    return field && fieldControlOf(field);
  });

  protected readonly value = computed(() => {
    const edit = this.edit();
    return edit ? edit.value : this.stored();
  });
  protected readonly text = computed(() => this.edit()?.text ?? textToEdit(this.stored(), this.type()));

  protected readonly dateText = computed(() => {
    const value = this.value();
    return isSetDate(value) ? toLocalIsoSeconds(value) : '';
  });

  protected readonly isLocked = computed(() => Boolean(this.context().readonly || this.isDisabled()));
  protected readonly canScan = computed(() => this.config().scannable === true && !this.isLocked());

  private readonly isFilled = computed(
    () => !this.edit()?.isUnreadable && (!this.config().required || !isEmptyValue(this.value())),
  );
  /** Nobody can fill in what isn't to be seen. */
  private readonly isValid = computed(
    () => this.isFilled() || this.isHidden() === true || this.context().isHidden === true,
  );
  protected readonly isMarkedWrong = computed(() => this.isTouched() && !this.isFilled());
  /** The translation key of what is wrong; for a text that is no number there is none. */
  protected readonly complaint = computed(() => {
    if (!this.isMarkedWrong()) return null;
    if (!this.edit()?.isUnreadable) return 'layout_elements_input_field_required';
    return isWholeNumber(this.type()) ? 'global_value_integer_error' : null;
  });

  protected readonly remaining = computed(() => {
    const control = this.control();
    if (control?.kind !== 'text' || !control.maxLength) return null;
    const [length, most] = [this.text().length, control.maxLength];
    return most - length <= nearTheEnd ? { length, most } : null;
  });
  /** What the record holds by now, when somebody else has changed it. */
  protected readonly conflict = computed(() => {
    const [edit, stored] = [this.edit(), this.stored()];
    if (!edit || isSameValue(stored, edit.over) || isSameValue(stored, edit.value)) return null;
    return { value: this.formatter.format(stored, this.config().entity, this.config().field) };
  });

  constructor() {
    super();
    effect(() => {
      this.value();
      this.isValid();
      untracked(() => this.sendInputUpdate());
    });
  }

  override ngOnInit(): void {
    super.ngOnInit();
    if (!this.context().readonly) this.edit.set(this.findTyped());
    const { entity, field } = this.config();
    if (!this.field()) this.logFile.writeLogMessage(`layout: there is no field ${entity}.${field} to edit`);
  }

  protected handleUserChanges(text: string): void {
    this.change(readTypedValue(text, this.type(), this.stored()));
  }

  /** @param picked a local date and time, of which one part was picked */
  protected pick(picked: string): void {
    this.handleUserChanges(textToEdit(new Date(picked), this.type()));
  }

  protected choose(value: unknown): void {
    if (!isSameValue(value, this.value())) this.change({ text: '', value });
  }

  protected leave(): void {
    this.isTouched.set(true);
  }

  protected async scan(): Promise<void> {
    const code = await this.scanner.scan();
    if (code != null) this.handleUserChanges(code);
  }

  private findTyped(): Edit | null {
    const typed = this.typedValues.find(placeOf(this.context())).get(this.typedKey());
    return (typed as Edit | undefined) ?? null;
  }

  /** Fields of the form are kept by their output ids, which may read like this element's id. */
  private typedKey(): string {
    return `record ${this.elementTemplate().id}`;
  }

  /** Told at once: whoever types and taps the next button right away loses nothing. */
  private change(typed: TypedValue): void {
    const edit = { ...typed, over: (this.edit() ?? { over: this.stored() }).over };
    this.edit.set(edit);
    this.typedValues.keep(placeOf(this.context()), this.typedKey(), edit);
    this.sendInputUpdate();
  }

  private sendInputUpdate(): void {
    const { id, outputId, config } = this.elementTemplate();
    if (!this.field() || this.value() === undefined) return;
    this.communication.sendMessage({
      source: 'inputElement',
      sourceGuid: id,
      activityGuid: this.context().activityGuid,
      payload: {
        outputId,
        entity: config.entity,
        field: config.field,
        value: this.value(),
        isValid: this.isValid(),
      },
    });
  }
}
