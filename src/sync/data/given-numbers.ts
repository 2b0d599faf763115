import { inject, Injectable } from '@angular/core';
import type { EntityId } from '../../core/entities/entity-slice';
import type { NumberedRecord } from '../queue/machine/indexed-queue';
import { RequestQueue } from '../queue/request-queue';
import { RecordDrafts } from './record-drafts';

/**
 * The numbers that the server has given to records made on this device, or anew to others. Whoever knows such a record by its
 * first one finds it as long as the application runs, so no other record gets that.
 */
@Injectable({ providedIn: 'root' })
export class GivenNumbers {
  private readonly queue = inject(RequestQueue);
  private readonly drafts = inject(RecordDrafts);
  private given: readonly NumberedRecord[] = [];

  /** All that waits here and names the record follows. */
  note(number: NumberedRecord): void {
    const { entityName, from, to } = number;
    const followed = this.given.map((earlier) =>
      earlier.entityName === entityName && earlier.to === from ? { ...earlier, to } : earlier,
    );
    this.given = [...followed, number];
    this.queue.renumber(number);
    this.drafts.renumber(number);
  }

  firstOnes(entityName: string): readonly number[] {
    return this.given.filter((number) => number.entityName === entityName).map(({ from }) => Number(from));
  }

  find(entityName: string, { from, to }: { from?: EntityId; to?: EntityId }): NumberedRecord | undefined {
    return this.given.findLast(
      (number) => number.entityName === entityName && (number.from === from || number.to === to),
    );
  }
}
