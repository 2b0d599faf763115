import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityId } from '../../../core/entities/entity-slice';
import type { EnumReportType } from '../../../core/entities/enums/reports/enum-report-type';
import { getEntityLabel } from '../../../core/entities/get-entity-label';
import { isDefined, isString } from '../../../core/utility/values/type-tests';
import { toTaskName } from '../../../engine/definitions/task-name';
import { stepsOf, stepsRightBehind } from '../../../engine/paths/steps-ahead';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { type TypedInStep, TypedValuesService } from '../../../layout/form/typed-values.service';
import { findElementIn, layoutsOf } from '../../../layout/model/find-element';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { EntitiesStateToken } from '../../../state/entities/entities-state.model';
import { selectIsCallOver } from '../../../state/entities/is-call-over';
import { findElementDefinition } from '../../../state/oxel/definitions/find-definition';
import type { FlowElement } from '../../../state/oxel/definitions/workflow-definitions';
import {
  InstanceState,
  openProcesses,
  processesIn,
  type ProcessInstance,
} from '../../../state/oxel/instances';
import { selectInstances, selectRootElements } from '../../../state/oxel/oxel.selectors';
import { nameOfReport } from '../../../sync/answers/given-up-text';
import type { EnteredWork } from '../../../sync/data/entered-work';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import type { RecordDraft } from '../../../sync/data/lay-drafts-over';
import { RecordDrafts } from '../../../sync/data/record-drafts';
import { UnsentBookingsService } from '../services/bookings/unsent-bookings.service';

/** Something that was entered for a call and that the office doesn't have: on a record, or in a step that isn't done. */
export interface UnsentEntry {
  readonly record?: RecordDraft;
  readonly typed?: TypedInStep;
}

/** The operations that tell the office of records. */
const operations: Readonly<Record<string, string>> = {
  MaterialOrder: 'material-order',
  MaterialPosting: 'material-booking',
  ReportData: 'send-report-data',
  SCService2Call: 'register-service',
};

/** Knows what the technician has entered for his calls and the office doesn't have, and what of it is lost with one. */
@Injectable({ providedIn: 'root' })
export class UnsentEntriesService implements EnteredWork {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly records = inject(RecordDrafts);
  private readonly bookings = inject(UnsentBookingsService);
  private readonly typedValues = inject(TypedValuesService);
  private readonly texts = inject(InterpolationService);
  private readonly localization = inject(LocalizationService);

  /** For a call that he has begun. */
  existsFor(callNr: number): boolean {
    const isBegun = openProcesses(this.store.selectSnapshot(selectInstances), 'call-process').some(
      ({ entityId }) => entityId === callNr,
    );
    return isBegun && this.ofCall(callNr).length > 0;
  }

  lossesOf(entityName: string, ids: readonly EntityId[]): readonly string[] {
    return ids.flatMap((id) => {
      const call = entityName === 'Task' ? this.entityData.getById('Task', id) : null;
      const entries = entityName === 'Task' ? this.ofCall(id) : this.onRecord(entityName, id);
      const names = [getEntityLabel(call ?? {}), this.describe(entries).join(', ')];
      return entries.length ? [names.filter(Boolean).join(': ')] : [];
    });
  }

  callsToReport(): readonly EntityId[] {
    const instances = this.store.selectSnapshot(selectInstances);
    const rootElements = this.store.selectSnapshot(selectRootElements);
    const open = processesIn(instances).filter(({ state }) => state === InstanceState.ACTIVE);
    const calls = open.flatMap(({ id, guid, impl, entityId, chosen }) => {
      const isCall = impl === 'call-process';
      const callNr = isCall ? entityId : chosen?.find(({ entityName }) => entityName === 'Task')?.entityId;
      if (!isDefined(callNr) || !this.store.selectSnapshot(selectIsCallOver(callNr))) return [];
      const ahead = isCall ? stepsOf(rootElements, id) : stepsRightBehind(instances, rootElements, guid);
      const isAwaited = this.ofCall(callNr).some((entry) => ahead.some((step) => isSentAt(step, entry)));
      return isAwaited ? [callNr] : [];
    });
    return [...new Set(calls)];
  }

  isToBeSettled(process: ProcessInstance): boolean {
    return this.leftIn(process).length > 0;
  }

  /** What all the steps of a call that is over have left, but for what the workflow sends right behind it, or never. */
  leftIn({ id, entityId, parentGuid }: ProcessInstance): readonly UnsentEntry[] {
    if (!isDefined(entityId) || !this.store.selectSnapshot(selectIsCallOver(entityId))) return [];
    const rootElements = this.store.selectSnapshot(selectRootElements);
    const own = stepsOf(rootElements, id);
    const behind = stepsRightBehind(this.store.selectSnapshot(selectInstances), rootElements, parentGuid);
    return this.ofCall(entityId)
      .filter((entry) => isReport(entry) || own.some((step) => isSentAt(step, entry)))
      .filter((entry) => entry.typed || !behind.some((step) => isSentAt(step, entry)));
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

  private ofCall(callNr: EntityId): readonly UnsentEntry[] {
    const typed = this.typedValues.ofCall(callNr).map((inStep) => ({ typed: inStep }));
    return [...this.meantOf(this.records.ofCall(callNr)), ...typed];
  }

  private onRecord(entityName: string, id: EntityId): readonly UnsentEntry[] {
    const fields = this.records.find(entityName, id);
    return fields ? this.meantOf([{ entityName, id, fields }]) : [];
  }

  /** An amount that was taken back leaves its record behind, and some times were entered by nobody. */
  private meantOf(records: readonly RecordDraft[]): readonly UnsentEntry[] {
    const isMeant = ({ entityName, id, fields }: RecordDraft) => {
      if (entityName !== 'SCService2Call') return fields['Quantity'] !== 0;
      const booking = this.entityData.getById(entityName, id);
      return !!booking && this.bookings.amountOf(booking) > 0 && !this.bookings.isPlanned(booking.NR);
    };
    return records.filter(isMeant).map((record) => ({ record }));
  }

  /** A booking bears the name of its service or material, and a report its own. */
  private nameOf({ entityName, id, fields }: RecordDraft): readonly string[] {
    const slices = this.store.selectSnapshot(EntitiesStateToken);
    const slice = slices[entityName];
    const record = { ...slice?.entities[id], ...fields };
    if (entityName === 'ReportData') return [this.nameOfReport(record['Type'])];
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
      if (!element && step?.impl === 'reporting') return this.nameOfReport(step.configs?.['reportType']);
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

  private nameOfReport(type: unknown): string {
    return this.localization.translate(nameOfReport(type as EnumReportType | undefined));
  }
}

export function isReport({ record }: UnsentEntry): boolean {
  return record?.entityName === 'ReportData';
}

function isSentAt({ id, impl }: FlowElement, { record, typed }: UnsentEntry): boolean {
  return record ? toTaskName(impl) === operations[record.entityName] : id === typed?.elementId;
}

/** Dates, the strokes of a signature and whole forms are kept as texts, too. */
function isWords(value: unknown): value is string {
  return isString(value) && value !== '' && !/^(-?\d+[;-]\d|\{")/.test(value);
}
