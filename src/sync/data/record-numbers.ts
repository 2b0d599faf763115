import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import { selectEntitySlice } from '../../state/entities/entities.selectors';
import type { NumberedRecord } from '../queue/machine/indexed-queue';
import { RequestQueue } from '../queue/request-queue';
import { EntityDataService } from './entity-data.service';
import { RecordDrafts } from './record-drafts';

/** The server gives the records that were made on this device numbers of its own. */
@Injectable({ providedIn: 'root' })
export class RecordNumbers {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly drafts = inject(RecordDrafts);
  private readonly queue = inject(RequestQueue);
  private readonly given: NumberedRecord[] = [];

  /** The technician may have gone on with the record since he reported it, and reported it again. */
  give(number: NumberedRecord, changes: EntityRecord = {}): void {
    const { entityName, from, to } = number;
    const record = this.entityData.getById(entityName, from);
    const idField = this.store.selectSnapshot(selectEntitySlice(entityName))?.idField;
    if (!record || !idField) return;
    this.given.push(number);
    this.queue.renumber(number);
    this.drafts.renumber(number);
    this.entityData.upsert(entityName, [{ ...record, ...changes, [idField]: to }]);
    this.entityData.delete(entityName, [from]);
  }

  /** For whoever has held on to a record meanwhile, such as an open dialog. */
  current(entityName: string, nr: number): number {
    return this.isHeld(entityName, nr) ? nr : Number(this.findGiven(entityName, { from: nr })?.to ?? nr);
  }

  /** The same before and after the server has given the record its number. */
  lasting(entityName: string, nr: number): number {
    const first = Number(this.findGiven(entityName, { to: nr })?.from ?? nr);
    return this.isHeld(entityName, first) ? nr : first;
  }

  /** Numbers of this device are used again. */
  private isHeld(entityName: string, id: EntityId): boolean {
    return this.entityData.getById(entityName, id) !== null;
  }

  private findGiven(entityName: string, { from, to }: Partial<NumberedRecord>): NumberedRecord | undefined {
    return this.given.findLast(
      (number) => number.entityName === entityName && (number.from === from || number.to === to),
    );
  }
}
