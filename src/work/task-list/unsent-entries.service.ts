import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityId } from '../../core/entities/entity-slice';
import type { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { getEntityLabel } from '../../core/entities/get-entity-label';
import { isDefined, isString } from '../../core/utility/values/type-tests';
import { InterpolationService } from '../../expressions/services/interpolation.service';
import { type TypedInStep, TypedValuesService } from '../../layout/form/typed-values.service';
import { findElementIn, layoutsOf } from '../../layout/model/find-element';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { EntitiesStateToken } from '../../state/entities/entities-state.model';
import { type ElementDefinition, findElementDefinition } from '../../state/oxel/definitions/find-definition';
import { openProcesses } from '../../state/oxel/instances';
import { selectInstances, selectRootElements } from '../../state/oxel/oxel.selectors';
import { nameOfReport } from '../../sync/answers/given-up-text';
import type { WorkCompanion } from '../../sync/authentication/work-companion';
import { EntityDataService } from '../../sync/data/entity-data.service';
import type { RecordDraft } from '../../sync/data/lay-drafts-over';
import { RecordDrafts } from '../../sync/data/record-drafts';
import { RemovedProcessService } from '../../sync/data/removed-process.service';

/** Something that was entered for a call and that the office doesn't have: on a record, or in a step that isn't done. */
export interface UnsentEntry {
  readonly record?: RecordDraft;
  readonly typed?: TypedInStep;
}

/** Knows what the technician has entered for the calls that he has begun, and the office doesn't have. */
@Injectable({ providedIn: 'root' })
export class UnsentEntriesService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly records = inject(RecordDrafts);
  private readonly typedValues = inject(TypedValuesService);
  private readonly texts = inject(InterpolationService);
  private readonly localization = inject(LocalizationService);
  private readonly removedProcesses = inject(RemovedProcessService);

  init(): void {
    this.removedProcesses.lossesOf = ([entityName, id]) =>
      this.describe(entityName === 'Task' ? this.ofCall(id) : this.onRecord(entityName, id));
  }

  existFor(callNr: number): boolean {
    const isBegun = openProcesses(this.store.selectSnapshot(selectInstances), 'call-process').some(
      ({ entityId }) => entityId === callNr,
    );
    return isBegun && this.ofCall(callNr).length > 0;
  }

  ofCall(callNr: EntityId): readonly UnsentEntry[] {
    return [
      ...this.records.ofCall(callNr).map((record) => ({ record })),
      ...this.typedValues.ofCall(callNr).map((typed) => ({ typed })),
    ];
  }

  /** By the names of what was booked, and in his own words. */
  describe(entries: readonly UnsentEntry[]): readonly string[] {
    const names = entries.flatMap(({ record, typed }) => [
      ...(record ? this.nameOf(record) : []),
      ...(typed ? this.wordsOf(typed) : []),
    ]);
    return [...new Set(names)];
  }

  /** The technician has agreed to lose them. */
  discard(entries: readonly UnsentEntry[]): void {
    for (const { record, typed } of entries) {
      if (typed) this.typedValues.forget(typed.context);
      if (record?.isNew) this.entityData.delete(record.entityName, [record.id]);
      else if (record) this.records.forget(record.entityName, [record.id]);
    }
  }

  private onRecord(entityName: string, id: EntityId): readonly UnsentEntry[] {
    const fields = this.records.find(entityName, id);
    return fields ? [{ record: { entityName, id, fields } }] : [];
  }

  /** A booking bears the name of its service or material. */
  private nameOf({ entityName, id, fields }: RecordDraft): readonly string[] {
    const slices = this.store.selectSnapshot(EntitiesStateToken);
    const slice = slices[entityName];
    const record = { ...slice?.entities[id], ...fields };
    const named = Object.entries(slice?.lookupFields ?? {})
      .filter(([, { entity }]) => entity !== 'Task')
      .map(([field, { entity, lookupProp }]) =>
        Object.values(slices[entity]?.entities ?? {}).find((other) => other[lookupProp] === record[field]),
      )
      .filter(isDefined);
    return named.length ? [getEntityLabel(named[0])] : Object.values(fields).filter(isWords);
  }

  /** What says nothing by itself, such as a signature or a tick, bears the label of its field. */
  private wordsOf({ elementId, context, fields, records }: TypedInStep): readonly string[] {
    const step = findElementDefinition(this.store.selectSnapshot(selectRootElements), elementId);
    const layouts = layoutsOf(step);
    const labelOf = (outputId: string) => {
      const element = layouts.map((layout) => findElementIn(layout, outputId)).find(isDefined);
      if (!element && step?.impl === 'reporting') return this.nameOfReportAt(step);
      return this.texts.getCustomTextValue(element?.config.label, context);
    };
    return [
      ...Object.entries(fields).map(([outputId, value]) =>
        isWords(value) ? value : value ? labelOf(outputId) : '',
      ),
      ...Object.values(records)
        .map((edit) => edit?.value)
        .filter(isWords),
    ].filter(Boolean);
  }

  private nameOfReportAt({ configs }: ElementDefinition): string {
    return this.localization.translate(nameOfReport(configs?.['reportType'] as EnumReportType | undefined));
  }
}

/** Dates, the strokes of a signature and whole forms are kept as texts, too. */
function isWords(value: unknown): value is string {
  return isString(value) && value !== '' && !/^(-?\d+[;-]\d|\{")/.test(value);
}
