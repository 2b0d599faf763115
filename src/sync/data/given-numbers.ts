import { Injectable } from '@angular/core';
import type { EntityId } from '../../core/entities/entity-slice';
import type { NumberedRecord } from '../queue/machine/indexed-queue';

/**
 * The numbers that the server has given to records made on this device. Whoever knows such a record by its first one finds it
 * as long as the application runs, so no other record gets that.
 */
@Injectable({ providedIn: 'root' })
export class GivenNumbers {
  private readonly given: NumberedRecord[] = [];

  note(number: NumberedRecord): void {
    this.given.push(number);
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
