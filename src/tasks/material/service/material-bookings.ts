import { inject, Injectable } from '@angular/core';
import { DefaultMaterialPosting } from '../../../core/entities/default-records';
import type { Engineer, MaterialOrder, MaterialPosting } from '../../../core/entities/entity-types';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { AlertService } from '../../../platform/dialogs/alert.service';
import type { RecordName } from '../../../storage/drafts/drafts';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { MaterialCatalogue } from '../records/material-catalogue';
import { MaterialUnderWay } from '../records/material-under-way';
import { quantityIn, roundQuantity } from '../records/quantities';
import { availableFor, VanStock } from '../records/van-stock';

const { enummaterialtabletype_none, enummaterialtabletype_engineer, enummaterialtabletype_customer } =
  EnumMaterialTableType;

interface UsedMaterial {
  readonly taskNr: number;
  readonly materialMasterNr: number;
  readonly quantity: number;
}

type StockPlace = Pick<MaterialPosting, 'FromType' | 'FromNr'>;

/** Of material that was not on the van. */
const noStock: StockPlace = { FromType: enummaterialtabletype_none, FromNr: 0 };

/** The bookings that are only on this device so far. */
@Injectable({ providedIn: 'root' })
export class MaterialBookings {
  private readonly entityData = inject(EntityDataService);
  private readonly catalogue = inject(MaterialCatalogue);
  private readonly vanStock = inject(VanStock);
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
    this.add(posting);
    return NR;
  }

  /** A booking of material used on a call, not stored yet. */
  private getMaterialPostingItemToCreate(
    { taskNr, materialMasterNr, quantity }: UsedMaterial,
    from: StockPlace,
  ): MaterialPosting {
    return {
      ...DefaultMaterialPosting,
      ...from,
      NR: this.entityData.nextTemporaryId('MaterialPosting'),
      TaskNr: taskNr,
      MaterialMaster: materialMasterNr,
      ToType: enummaterialtabletype_customer,
      ModifDate: new Date(),
      Quantity: quantity,
    };
  }

  /**
   * Sets how much of a material is used on the call of a process. It comes from the van as far as there is any, the rest
   * without a stock. What the server has of it already counts and stays.
   */
  async setQuantityOnCall(parentGuid: string, materialMasterNr: number, quantity: number): Promise<void> {
    const { taskNr, open, settled } = this.findOnCall(parentGuid, materialMasterNr);
    const wanted = roundQuantity(quantity - settled);
    const used = { taskNr, materialMasterNr, quantity: wanted };
    if (!open.length && wanted > 0) this.bookOnCall(used);
    else if (wanted !== quantityIn(open)) await this.splitAnew(open, used);
  }

  /**
   * Sets how much of a material is used on the call, and takes what is missing from the van: in the open booking whose
   * amount is shown there. What goes back leaves its booking behind, to be used again.
   */
  async takeFromVan(parentGuid: string, materialMasterNr: number, quantity: number): Promise<void> {
    const { taskNr, open, settled } = this.findOnCall(parentGuid, materialMasterNr);
    const wanted = roundQuantity(quantity - settled);
    const booked = open.find(({ Quantity = 0 }) => Quantity > 0) ?? open.at(0);
    if (booked) {
      if (booked.Quantity === wanted) return;
      if (wanted > 0 || (await this.confirmRemoval())) this.changeQuantity(booked.NR, Math.max(wanted, 0));
    } else if (wanted > 0) {
      const used = { taskNr, materialMasterNr, quantity: wanted };
      this.add(this.getMaterialPostingItemToCreate(used, this.van));
    }
  }

  /** An amount of 0 removes the booking. What a request carries meanwhile stays as it is. */
  setQuantity(nr: number, quantity: number): void {
    if (quantity > 0) this.changeQuantity(nr, quantity);
    else if (this.underWay.isOnlyHere('MaterialPosting', nr)) this.entityData.delete('MaterialPosting', [nr]);
  }

  /** It belongs to the call that it was used on, or to the order that it came for. */
  private add(posting: MaterialPosting): void {
    const about: readonly RecordName[] = [
      ['Task', posting.TaskNr ?? 0],
      ['MaterialOrder', posting.OrderNr ?? 0],
    ];
    this.entityData.draftNew(
      'MaterialPosting',
      [posting],
      about.filter(([, nr]) => nr),
    );
  }

  private changeQuantity(nr: number, Quantity: number): void {
    const posting = this.entityData.getById('MaterialPosting', nr);
    if (!posting || posting.Quantity === Quantity || !this.underWay.isOnlyHere('MaterialPosting', nr)) return;
    this.entityData.update('MaterialPosting', nr, { Quantity });
  }

  private bookOnCall(used: UsedMaterial): void {
    const [ofVan, rest] = this.splitByStock(used, []);
    if (ofVan > 0) this.add(this.getMaterialPostingItemToCreate({ ...used, quantity: ofVan }, this.van));
    if (rest > 0) this.add(this.getMaterialPostingItemToCreate({ ...used, quantity: rest }, noStock));
  }

  private async splitAnew(postings: readonly MaterialPosting[], used: UsedMaterial): Promise<void> {
    const fromVan = postings.find(({ FromType }) => FromType === enummaterialtabletype_engineer);
    const fromNowhere = postings.find(({ FromType }) => FromType === enummaterialtabletype_none);
    if (used.quantity <= 0) {
      if (postings.length && (await this.confirmRemoval())) {
        for (const { NR } of postings) this.setQuantity(NR, 0);
      }
      return;
    }
    const [ofVan, rest] = fromVan ? this.splitByStock(used, postings) : [0, used.quantity];
    if (fromVan) this.setQuantity(fromVan.NR, ofVan);
    if (fromNowhere) this.setQuantity(fromNowhere.NR, rest);
    else if (rest > 0) {
      this.add(this.getMaterialPostingItemToCreate({ ...used, quantity: rest }, noStock));
    }
  }

  /** What comes from the van, and what is left without a stock. */
  private splitByStock(
    { materialMasterNr, quantity }: UsedMaterial,
    open: readonly MaterialPosting[],
  ): readonly [ofVan: number, rest: number] {
    const available = availableFor(open, this.vanStock.quantities().get(materialMasterNr));
    const ofVan = Math.min(quantity, available);
    return [ofVan, roundQuantity(quantity - ofVan)];
  }

  /** The bookings that can still be changed, and how much the server has or will have soon. */
  private findOnCall(parentGuid: string, materialMasterNr: number) {
    // 0 outside a call.
    const taskNr = Number(this.entityData.getActiveId({ parentGuid }, 'Task') ?? 0);
    const postings = Object.values(this.entityData.getEntitiesMap('MaterialPosting')).filter(
      (posting) => posting.MaterialMaster === materialMasterNr && (posting.TaskNr ?? 0) === taskNr,
    );
    const open = postings.filter(({ NR }) => this.underWay.isOnlyHere('MaterialPosting', NR));
    const settled = quantityIn(postings.filter((posting) => !open.includes(posting)));
    return { taskNr, open, settled };
  }

  private get van(): StockPlace {
    return { FromType: enummaterialtabletype_engineer, FromNr: this.catalogue.engineerNr() ?? 0 };
  }

  /** False when the technician keeps the booking. */
  private confirmRemoval(): Promise<boolean> {
    return this.alerts.yesNo('material_list_delete_booking_confirm');
  }
}
