import { inject, Injectable } from '@angular/core';
import { DefaultMaterialPosting } from '../../../core/entities/default-records';
import type { Engineer, MaterialOrder, MaterialPosting } from '../../../core/entities/entity-types';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { roundTo } from '../../../core/utility/values/numbers';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { sumOf } from '../records/material-row';
import { MaterialUnderWay } from '../records/material-under-way';

const { enummaterialtabletype_none, enummaterialtabletype_engineer, enummaterialtabletype_customer } =
  EnumMaterialTableType;

export interface UsedMaterial {
  readonly taskNr: number;
  readonly materialMasterNr: number;
  /** "none" for material that was not on the van. */
  readonly fromType: EnumMaterialTableType;
  readonly fromNr: number;
  readonly quantity: number;
}

/** The bookings that are only on this device so far. */
@Injectable({ providedIn: 'root' })
export class MaterialBookings {
  private readonly entityData = inject(EntityDataService);
  private readonly underWay = inject(MaterialUnderWay);
  private readonly alerts = inject(AlertService);

  /** Ordered material has arrived on the van. Gives the number of the booking. */
  createLocalMaterialPosting(
    order: MaterialOrder,
    materialMasterNr: number,
    quantity: number,
    engineer: Engineer | null,
    serialNo = '',
  ): number {
    if (!engineer) throw new Error('engineer not found');
    const NR = this.entityData.nextTemporaryId('MaterialPosting');
    const posting: MaterialPosting = {
      ...DefaultMaterialPosting,
      NR,
      ID: String(NR),
      MaterialMaster: materialMasterNr,
      OrderNr: order.NR,
      Quantity: quantity,
      FromType: order.FromType ?? enummaterialtabletype_none,
      FromNr: order.FromNr ?? 0,
      ToType: enummaterialtabletype_engineer,
      ToNr: engineer.Nr,
      ModifDate: new Date(),
      SerialNo: serialNo,
    };
    this.entityData.upsert('MaterialPosting', [posting]);
    return NR;
  }

  /** A booking of material used on a call, not stored yet. `taken` are the numbers of others built beside it. */
  getMaterialPostingItemToCreate(used: UsedMaterial, taken: readonly number[] = []): MaterialPosting {
    return {
      ...DefaultMaterialPosting,
      NR: this.entityData.nextTemporaryId('MaterialPosting', taken),
      TaskNr: used.taskNr,
      MaterialMaster: used.materialMasterNr,
      FromType: used.fromType,
      FromNr: used.fromNr,
      ToType: enummaterialtabletype_customer,
      ModifDate: new Date(),
      Quantity: used.quantity,
    };
  }

  /** The first booking of a material on a call: from the van what is there, the rest without a stock. */
  bookOnCall(materialMasterNr: number, quantity: number, engineerNr: number | null, taskNr: number): void {
    const stock =
      engineerNr === null ? 0 : this.getMaterialStockItemsQuantitySum(materialMasterNr, engineerNr);
    const [fromVan, rest] = splitByStock(quantity, stock);
    const used = { taskNr, materialMasterNr };
    const postings: MaterialPosting[] = [];
    if (fromVan > 0) {
      const van = { fromType: enummaterialtabletype_engineer, fromNr: engineerNr ?? 0, quantity: fromVan };
      postings.push(this.getMaterialPostingItemToCreate({ ...used, ...van }));
    }
    if (rest > 0) {
      const nowhere = { fromType: enummaterialtabletype_none, fromNr: 0, quantity: rest };
      const taken = postings.map(({ NR }) => NR);
      postings.push(this.getMaterialPostingItemToCreate({ ...used, ...nowhere }, taken));
    }
    this.entityData.upsert('MaterialPosting', postings);
  }

  /**
   * Sets how much of a material is booked on a call, apart from what the server has. `postings` are the material's
   * bookings on the call that are only on this device. Removing them is asked for once.
   */
  async prepareUpdateMaterialPosting(
    materialMasterNr: number,
    postings: readonly MaterialPosting[],
    quantity: number,
    engineerNr: number,
    taskNr: number,
  ): Promise<void> {
    const fromVan = postings.find(({ FromType }) => FromType === enummaterialtabletype_engineer);
    const fromNowhere = postings.find(({ FromType }) => FromType === enummaterialtabletype_none);
    if (!fromVan && !fromNowhere) return;
    if (quantity <= 0) return this.removeAfterQuestion(postings);
    if (!fromVan) return this.setQuantity(fromNowhere!.NR, quantity);
    const stock = this.getMaterialStockItemsQuantitySum(materialMasterNr, engineerNr);
    const [ofVan, rest] = splitByStock(quantity, stock);
    this.setQuantity(fromVan.NR, ofVan);
    if (fromNowhere) return this.setQuantity(fromNowhere.NR, rest);
    if (rest <= 0) return;
    const used = {
      taskNr,
      materialMasterNr,
      fromType: enummaterialtabletype_none,
      fromNr: 0,
      quantity: rest,
    };
    this.entityData.upsert('MaterialPosting', [this.getMaterialPostingItemToCreate(used, [fromVan.NR])]);
  }

  /** False when the technician keeps the booking. */
  confirmRemoval(): Promise<boolean> {
    return this.alerts.yesNo('material_list_delete_booking_confirm');
  }

  /** An amount of 0 removes the booking. What a request carries meanwhile stays as it is. */
  setQuantity(nr: number, quantity: number): void {
    if (!this.underWay.isOnlyHere('MaterialPosting', nr)) return;
    const posting = this.entityData.getById('MaterialPosting', nr);
    if (!posting || posting.Quantity === quantity) return;
    if (quantity > 0) this.entityData.update('MaterialPosting', nr, { Quantity: quantity });
    else this.entityData.delete('MaterialPosting', [nr]);
  }

  getMaterialStockItemsQuantitySum(materialMasterNr: number, engineerNr: number): number {
    const stocks = Object.values(this.entityData.getEntitiesMap('MaterialStock')).filter(
      ({ MaterialMasterNr, Typ, TypNr }) =>
        MaterialMasterNr === materialMasterNr &&
        Typ === enummaterialtabletype_engineer &&
        TypNr === engineerNr,
    );
    return sumOf(stocks.map(({ Quantity }) => Quantity));
  }

  private async removeAfterQuestion(postings: readonly MaterialPosting[]): Promise<void> {
    if (!(await this.confirmRemoval())) return;
    for (const { NR } of postings) this.setQuantity(NR, 0);
  }
}

/** What comes from the van, and what is left without a stock. */
function splitByStock(quantity: number, stock: number): readonly [fromVan: number, rest: number] {
  const fromVan = Math.min(quantity, Math.max(stock, 0));
  return [fromVan, roundTo(quantity - fromVan)];
}
