import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityId } from '../../core/entities/entity-slice';
import { getEntityLabel } from '../../core/entities/get-entity-label';
import { isDefined, isString } from '../../core/utility/values/type-tests';
import { TypedValuesService } from '../../layout/form/typed-values.service';
import { EntitiesStateToken } from '../../state/entities/entities-state.model';
import { InstanceState, isProcessInstance } from '../../state/oxel/instances';
import { selectInstances } from '../../state/oxel/oxel.selectors';
import type { WorkCompanion } from '../../sync/authentication/work-companion';
import type { RecordDraft } from '../../sync/data/lay-drafts-over';
import { RecordDrafts } from '../../sync/data/record-drafts';
import { RemovedProcessService } from '../../sync/data/removed-process.service';

/** The strokes of a signature, and a form that is kept as a whole. */
const withoutWords = /^(?:(?:-?\d+;)+|\{.*\})$/s;

/** Knows what the technician has entered for the calls that he has begun, and the office doesn't have. */
@Injectable({ providedIn: 'root' })
export class UnsentEntriesService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly records = inject(RecordDrafts);
  private readonly typedValues = inject(TypedValuesService);
  private readonly removedProcesses = inject(RemovedProcessService);

  init(): void {
    this.removedProcesses.lossesOf = (callNr) => this.describe(callNr);
  }

  forget(): void {}

  existFor(callNr: number): boolean {
    const isBegun = Object.values(this.store.selectSnapshot(selectInstances))
      .filter(isProcessInstance)
      .filter(({ impl, state }) => impl === 'call-process' && state === InstanceState.ACTIVE)
      .some(({ entityId }) => entityId === callNr);
    return isBegun && [this.records, this.typedValues].some((entries) => entries.ofCall(callNr).length > 0);
  }

  /** By the names of what was booked, and in his own words; empty for what has none. */
  private describe(callNr: EntityId): readonly string[] {
    const typed = this.typedValues
      .ofCall(callNr)
      .flatMap(({ fields, records }) => [
        ...Object.values(fields),
        ...Object.values(records).map((edit) => edit?.value),
      ]);
    const names = this.records.ofCall(callNr).flatMap((draft) => this.nameOf(draft));
    const entered = [...names, ...typed.filter(isString)].filter(Boolean);
    return entered.map((text) => (withoutWords.test(text) ? '' : text));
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
    return named.length ? [getEntityLabel(named[0])] : Object.values(fields).filter(isString);
  }
}
