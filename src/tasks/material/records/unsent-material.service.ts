import { inject, Injectable } from '@angular/core';
import type { MaterialOrder, MaterialPosting } from '../../../core/entities/entity-types';
import { LeftValuesService } from '../../../layout/form/left-values.service';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../sync/data/entity-data.service';

/** What the server doesn't know. */
interface LeftMaterial {
  readonly orders: readonly MaterialOrder[];
  readonly postings: readonly MaterialPosting[];
}

const settingName = 'unsentMaterial';

/**
 * Gives a technician back what he has ordered, used or received and not sent yet when he logs in again: a logout
 * empties the device, also in the middle of a call.
 */
@Injectable({ providedIn: 'root' })
export class UnsentMaterialService implements WorkCompanion {
  private readonly entityData = inject(EntityDataService);
  private readonly leftValues = inject(LeftValuesService);

  constructor() {
    this.leftValues.gatherAlso(settingName, () => this.gather());
  }

  /** As far as the call that it was used on, or the order that it came for, is still his. */
  init(): void {
    const left = this.leftValues.takeBack<LeftMaterial>(settingName);
    if (!left) return;
    const isKnown = (entityName: 'Task' | 'MaterialOrder', nr = 0) =>
      nr === 0 || this.entityData.getById(entityName, nr) !== null;
    const postings = left.postings.filter(
      ({ TaskNr, OrderNr }) => isKnown('Task', TaskNr) && isKnown('MaterialOrder', OrderNr),
    );
    if (left.orders.length) this.entityData.upsert('MaterialOrder', left.orders);
    if (postings.length) this.entityData.upsert('MaterialPosting', postings);
  }

  forget(): void {}

  private gather(): LeftMaterial {
    const unsent = <Name extends 'MaterialOrder' | 'MaterialPosting'>(entityName: Name) =>
      Object.values(this.entityData.getEntitiesMap(entityName)).filter(({ NR }) => NR < 0);
    return { orders: unsent('MaterialOrder'), postings: unsent('MaterialPosting') };
  }
}
