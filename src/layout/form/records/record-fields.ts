import { inject } from '@angular/core';
import { type FormControl, FormRecord } from '@angular/forms';
import { Subscription } from 'rxjs';
import { isSetDate } from '../../../core/dates/date-tests';
import { toLocalIsoSeconds } from '../../../core/dates/iso-texts';
import type { EntityId, EntityRecord } from '../../../core/entities/entity-slice';
import { EntityDefinitionsService } from '../../../state/entities/entity-definitions.service';
import { FileLogService } from '../../../storage/log/file-log.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { RecordNumbers } from '../../../sync/data/record-numbers';
import type { EntitySelectorContext } from '../../../sync/data/resolve-entity-context';
import type { ElementConfig, ElementTemplate } from '../../model/layout-template';
import type { FormValues } from '../expression-values';
import type { RecordElement } from '../form-elements';
import { type FieldEdit, RecordField } from './record-field';

/** By records and their fields, such as "Task 17.Comment"; undefined for one that nobody has changed. */
export type RecordEdits = Readonly<Record<string, FieldEdit | undefined>>;

/** The fields of records on a screen, each once, by names such as "Task.Comment". */
export class RecordFields {
  private readonly entityData = inject(EntityDataService);
  private readonly definitions = inject(EntityDefinitionsService);
  private readonly logFile = inject(FileLogService);
  private readonly numbers = inject(RecordNumbers);

  readonly controls = new FormRecord<FormControl>({});
  elements: readonly RecordElement[] = [];
  private fields: ReadonlyMap<string, RecordField> = new Map();
  /** Those shown, by their types. */
  private readonly ids = new Map<string, EntityId>();

  /** @param isOpen whether an element lets its field be filled in */
  constructor(private readonly isOpen: (element: ElementTemplate<ElementConfig>) => boolean) {}

  /**
   * Replaces all fields by those of the elements, which show what their records hold from now on.
   *
   * @param typed what was typed before, which belongs to its record: beside the work another one may be chosen meanwhile
   */
  follow(
    elements: readonly RecordElement[],
    context: EntitySelectorContext,
    typed: () => RecordEdits,
  ): Subscription {
    for (const name of Object.keys(this.controls.controls)) this.controls.removeControl(name);
    this.elements = elements;
    this.ids.clear();
    this.fields = this.createFields(elements);
    for (const [name, { control }] of this.fields) this.controls.addControl(name, control);
    const following = new Subscription();
    for (const entity of new Set([...this.fields.values()].map((field) => field.entity)))
      following.add(
        this.entityData.selectActive(context, entity).subscribe((record) => this.show(entity, record, typed)),
      );
    return following;
  }

  private show(entity: string, record: EntityRecord | null, typed: () => RecordEdits): void {
    const fields = [...this.fields].filter(([, field]) => field.entity === entity);
    const id = record && this.definitions.getId(entity, record);
    const before = this.ids.get(entity);
    // The office may have numbered it.
    const isAnother = id !== null && id !== before && this.numbers.current(entity, Number(before)) !== id;
    const edits = isAnother ? typed() : {};
    if (isAnother) for (const [, { control }] of fields) control.markAsPristine();
    if (id !== null) this.ids.set(entity, id);
    for (const [, field] of fields) field.follow(record);
    for (const [name, field] of fields) field.restore(edits[this.nameOfEdit(name)]);
  }

  fieldOf(element: ElementTemplate<ElementConfig>): RecordField | null {
    return this.fields.get(nameOf(element as RecordElement)) ?? null;
  }

  /** By output ids. */
  outputValues(): FormValues {
    return Object.fromEntries(
      this.elements
        .filter((element) => this.fieldOf(element))
        .map((element) => [element.outputId, asOutput(this.fieldOf(element)!.value)]),
    );
  }

  values(): Readonly<Record<string, FormValues>> {
    const values: Record<string, Record<string, unknown>> = {};
    for (const { entity, definition, value } of this.fields.values())
      (values[entity] ??= {})[definition.name] = value;
    return values;
  }

  edits(): RecordEdits {
    return Object.fromEntries([...this.fields].map(([name, { edit }]) => [this.nameOfEdit(name), edit]));
  }

  private nameOfEdit(name: string): string {
    const [entity, field] = name.split('.');
    return `${entity} ${this.ids.get(entity)}.${field}`;
  }

  private createFields(elements: readonly RecordElement[]): ReadonlyMap<string, RecordField> {
    const fields = new Map<string, RecordField>();
    for (const element of elements) {
      const { entity, field } = element.config;
      const definition = this.definitions.getField(entity, field);
      const isRequired = () =>
        elements.some(
          (other) =>
            nameOf(other) === nameOf(element) && Boolean(other.config.required) && this.isOpen(other),
        );
      if (!definition) this.logFile.writeLogMessage(`layout: there is no field ${entity}.${field} to edit`);
      else if (!fields.has(nameOf(element)))
        fields.set(nameOf(element), new RecordField(entity, definition, isRequired));
    }
    return fields;
  }
}

/** Dates as texts, as those of other fields are. One that nobody has set stays what conditions know as empty. */
function asOutput(value: unknown): unknown {
  return isSetDate(value) ? toLocalIsoSeconds(value) : value;
}

function nameOf({ config }: RecordElement): string {
  return `${config.entity}.${config.field}`;
}
