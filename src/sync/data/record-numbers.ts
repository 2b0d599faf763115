import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityRecord } from '../../core/entities/entity-slice';
import { pickKeys } from '../../core/utility/records/records';
import { selectEntitySlice } from '../../state/entities/entities.selectors';
import { RenumberRecord } from '../../state/oxel/oxel-engine.actions';
import type { NumberedRecord } from '../queue/machine/indexed-queue';
import { EntityDataService } from './entity-data.service';
import { GivenNumbers } from './given-numbers';
import { RecordDrafts } from './record-drafts';

/** The server gives the records that were made on this device numbers of its own. All that names them follows here. */
@Injectable({ providedIn: 'root' })
export class RecordNumbers {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly drafts = inject(RecordDrafts);
  private readonly given = inject(GivenNumbers);

  /**
   * The technician may have gone on with the record since he reported it, and reported it again.
   *
   * @param changes what the office knows better, except where he has entered something since
   */
  give(number: NumberedRecord, changes: EntityRecord = {}): void {
    const { entityName, from, to } = number;
    const dueFields = this.drafts.dueWithNumber(entityName, from);
    // Also of a record that he has deleted since: the request that tells of it names it.
    this.given.note(number);
    const record = this.entityData.getById(entityName, from);
    const idField = this.store.selectSnapshot(selectEntitySlice(entityName))?.idField;
    if (!record || !idField) return;
    const numbered = { ...record, ...changes, ...pickKeys(record, dueFields), [idField]: to };
    this.entityData.upsertAndWrite(entityName, [numbered], dueFields);
    this.store.dispatch(new RenumberRecord(entityName, from, to));
    this.entityData.delete(entityName, [from]);
  }

  /** For whoever has held on to a record meanwhile, such as an open dialog. */
  current(entityName: string, nr: number): number {
    return Number(this.given.find(entityName, { from: nr })?.to ?? nr);
  }

  /** The same before and after the server has given the record its number. */
  lasting(entityName: string, nr: number): number {
    return Number(this.given.find(entityName, { to: nr })?.from ?? nr);
  }
}
