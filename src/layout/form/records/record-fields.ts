import { inject } from '@angular/core';
import { type FormControl, FormRecord } from '@angular/forms';
import { Subscription } from 'rxjs';
import { isSetDate } from '../../../core/dates/date-tests';
import { toLocalIsoSeconds } from '../../../core/dates/iso-texts';
import { EntityDefinitionsService } from '../../../state/entities/entity-definitions.service';
import { FileLogService } from '../../../storage/log/file-log.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import type { EntitySelectorContext } from '../../../sync/data/resolve-entity-context';
import type { ElementConfig, ElementTemplate } from '../../model/layout-template';
import type { FormValues } from '../expression-values';
import type { RecordElement } from '../form-elements';
import { type FieldEdit, RecordField } from './record-field';

/** By the names of the fields; undefined for one that nobody has changed. */
export type RecordEdits = Readonly<Record<string, FieldEdit | undefined>>;

/** The fields of records on a screen, each once, by names such as "Task.Comment". */
export class RecordFields {
  private readonly entityData = inject(EntityDataService);
  private readonly definitions = inject(EntityDefinitionsService);
  private readonly logFile = inject(FileLogService);

  readonly controls = new FormRecord<FormControl>({});
  elements: readonly RecordElement[] = [];
  private fields: ReadonlyMap<string, RecordField> = new Map();

  /** @param isOpen whether an element lets its field be filled in */
  constructor(private readonly isOpen: (element: ElementTemplate<ElementConfig>) => boolean) {}

  /** Replaces all fields by those of the elements, which show what their records hold from now on. */
  follow(elements: readonly RecordElement[], context: EntitySelectorContext): Subscription {
    for (const name of Object.keys(this.controls.controls)) this.controls.removeControl(name);
    this.elements = elements;
    this.fields = this.createFields(elements);
    for (const [name, { control }] of this.fields) this.controls.addControl(name, control);
    const following = new Subscription();
    for (const entity of new Set([...this.fields.values()].map((field) => field.entity))) {
      const fields = [...this.fields.values()].filter((field) => field.entity === entity);
      following.add(
        this.entityData.selectActive(context, entity).subscribe((record) => {
          for (const field of fields) field.follow(record);
        }),
      );
    }
    return following;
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
    return Object.fromEntries([...this.fields].map(([name, { edit }]) => [name, edit]));
  }

  restore(edits: RecordEdits): void {
    for (const [name, edit] of Object.entries(edits)) if (edit) this.fields.get(name)?.restore(edit);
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
