import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { MaterialOrder, MaterialPosting } from '../../../core/entities/entity-types';
import { EnumMaterialOrderStatus } from '../../../core/entities/enums/material/enum-material-order-status';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import { selectCurrentProcessGuid, selectProcessChain } from '../../../state/oxel/oxel.selectors';
import { FileLogService } from '../../../storage/log/file-log.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { MobileMaterialBookingRequest } from '../../../sync/messages/material/mobile-material-booking';
import { MobileMaterialOrderRequest } from '../../../sync/messages/material/mobile-material-order';
import type { AddRequestData } from '../../../sync/queue/request.service';
import { MaterialUnderWay } from '../records/material-under-way';

const {
  enummaterialtabletype_none,
  enummaterialtabletype_engineer,
  enummaterialtabletype_customer,
  enummaterialtabletype_store,
} = EnumMaterialTableType;

/** Tells the server of material that was ordered or booked on this device. */
@Injectable({ providedIn: 'root' })
export class MaterialService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly underWay = inject(MaterialUnderWay);
  private readonly appSettings = inject(AppSettingsService);
  private readonly logFile = inject(FileLogService);

  /** Done when the requests are stored on the device. Orders that are on their way already stay alone. */
  async sendMaterialOrderRequests(orders: readonly MaterialOrder[]): Promise<void> {
    const unsent = orders.filter(({ NR }) => this.underWay.isOnlyHere('MaterialOrder', NR));
    if (unsent.length)
      await this.underWay.send(unsent.map((order) => this.getAddRequestDataFromMaterialOrder(order)));
  }

  /** Done when the requests are stored on the device. Bookings that are on their way already stay alone. */
  async sendMaterialBookingRequests(postings: readonly MaterialPosting[]): Promise<void> {
    const unsent = postings.filter(({ NR }) => this.underWay.isOnlyHere('MaterialPosting', NR));
    const requests = unsent.map((posting) => this.getAddRequestDataFromMaterialPosting(posting));
    if (requests.length) await this.underWay.send(requests);
  }

  getAddRequestDataFromMaterialPosting(posting: MaterialPosting): AddRequestData {
    const { NR, SerialNo, TaskNr = 0, OrderNr } = posting;
    const call = TaskNr > 0 ? this.entityData.getById('Task', TaskNr) : null;
    const request = new MobileMaterialBookingRequest({
      ...(SerialNo && { MaterialItemID: SerialNo }),
      MaterialID: this.getMaterialMasterIdByNr(posting.MaterialMaster),
      Quantity: posting.Quantity,
      ...(call && { CallID: call.Id }),
      ...(TaskNr > 0 && { CallNr: TaskNr }),
      ...(OrderNr && { OrderID: String(OrderNr) }),
      ...this.stockLocationsOf(posting),
      Timestamp: posting.ModifDate ?? new Date(),
    });
    return { request, localChanges: { MaterialPosting: { [NR]: posting } } };
  }

  /** How the server calls a place where material is. The van is known by who is logged in. */
  getStockLocationIdByNrAndType(type: EnumMaterialTableType, nr: number): string {
    switch (type) {
      case enummaterialtabletype_engineer:
        return this.appSettings.activeResourceId;
      case enummaterialtabletype_store:
        return this.getMaterialStockLocationIdByNr(nr) ?? '';
      case enummaterialtabletype_none:
      case enummaterialtabletype_customer:
        return '';
      default:
        this.logFile.writeLogMessage(`Material orders for type [${type}] not implemented!`);
        return '';
    }
  }

  getMaterialStockLocationNrById(id: string): number | undefined {
    return this.entityData.getAllEntityItems('MaterialStockLocation').find(({ ID }) => ID === id)?.NR;
  }

  getMaterialStockLocationIdByNr(nr: number): string | undefined {
    return this.entityData.getById('MaterialStockLocation', nr)?.ID;
  }

  /** Also in a room of the call, such as a container process that holds its catalogue, and in what a message has started there. */
  isInCallProcess(): boolean {
    const current = this.store.selectSnapshot(selectCurrentProcessGuid());
    return this.store.selectSnapshot(selectProcessChain(current)).some(({ impl }) => impl === 'call-process');
  }

  private getAddRequestDataFromMaterialOrder(order: MaterialOrder): AddRequestData {
    const request = new MobileMaterialOrderRequest({
      QVID: -1,
      ExtID: '',
      MaterialID: this.getMaterialMasterIdByNr(order.MaterialMasterNr),
      Quantity: order.Quantity,
      UserID: '',
      CallID: order.TaskID ?? '',
      ...this.stockLocationsOf(order),
      Timestamp: new Date(),
      State: EnumMaterialOrderStatus.enummaterialorderstatus_open,
    });
    return { request, localChanges: { MaterialOrder: { [order.NR]: order } } };
  }

  /** Without the material the element stays empty, and the server says what it thinks of that. */
  private getMaterialMasterIdByNr(nr: number | undefined): string {
    return this.entityData.getById('MaterialMaster', nr)?.ID ?? '';
  }

  private stockLocationsOf({ FromType, FromNr, ToType, ToNr }: MaterialOrder | MaterialPosting) {
    const from = FromType ?? enummaterialtabletype_none;
    const to = ToType ?? enummaterialtabletype_none;
    return {
      Stocklocation_from_type: from,
      Stocklocation_from_id: this.getStockLocationIdByNrAndType(from, FromNr ?? 0),
      Stocklocation_to_type: to,
      Stocklocation_to_id: this.getStockLocationIdByNrAndType(to, ToNr ?? 0),
    };
  }
}
