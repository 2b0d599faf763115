/*
 * Orders material and books its movement from one place to another. Both services turn the
 * message's ids into records, refuse with a number of this file's own list, and write only after
 * the last check. An order just notes what is to come; a booking takes the quantity off its order,
 * moves the stock and leaves a posting. Stock is kept for vans alone, so other places neither run
 * out nor fill up.
 */
import { EnumMaterialOrderStatus } from '../../src/core/entities/enums/material/enum-material-order-status';
import { EnumMaterialTableType } from '../../src/core/entities/enums/material/enum-material-table-type';
import { roundTo } from '../../src/core/utility/values/numbers';
import type { RecordStore } from '../records/record-store';
import type { WireRecord } from '../records/wire-record';
import type { Outcome, WebService } from './web-service';

/** What the server says no with, by the numbers that the messages of material have for themselves. */
const refused = {
  materialNotFound: 1,
  stockNotFound: 3,
  callNotFound: 9,
  orderNotFound: 10,
  amountInvalid: 14,
  orderCompleted: 15,
  moreThanRemains: 16,
  notInOrder: 18,
  serialNotAllowed: 20,
  moreThanInStock: 22,
} as const satisfies Record<string, number>;

/**
 * A place is known by type and number together, since an engineer and a store may have the same
 * number.
 */
interface Place {
  readonly type: EnumMaterialTableType;
  readonly nr: number;
}

type Moved = Parameters<WebService<'MobileMaterialOrder' | 'MobileMaterialBooking'>>[0];

export const orderMaterial: WebService<'MobileMaterialOrder'> = (message, { world: { records } }) => {
  const material = findMaterial(records, message.MaterialID);
  const quantity = message.Quantity ?? 0;
  if (!material) return no('materialNotFound');
  if (quantity <= 0) return no('amountInvalid');
  const call = records.all('Task').find(({ Id }) => Id === message.CallID);
  // An order without a CallID is fine and gets task number 0; a CallID that finds no call is
  // refused.
  if (message.CallID && !call) return no('callNotFound');
  const [from, to] = placesOf(message, records);
  if (!from || !to) return no('stockNotFound');

  const NR = records.nextNumber('MaterialOrder');
  // Remaining starts at the full quantity; bookings that name this order count it down.
  records.create('MaterialOrder', NR, {
    ID: String(NR),
    MaterialMasterNr: material.NR,
    Quantity: quantity,
    Remaining: quantity,
    Timestamp: message.Timestamp,
    FromType: from.type,
    FromNr: from.nr,
    ToType: to.type,
    ToNr: to.nr,
    TaskNr: call?.Nr ?? 0,
    TaskID: message.CallID,
  });
  return { OrderNr: NR };
};

export const bookMaterial: WebService<'MobileMaterialBooking'> = (message, { world: { records } }) => {
  const material = findMaterial(records, message.MaterialID);
  const quantity = message.Quantity ?? 0;
  if (!material) return no('materialNotFound');
  if (quantity <= 0) return no('amountInvalid');
  if (message.MaterialItemID && !material.HasSerialNumber) return no('serialNotAllowed');
  if (message.CallNr && !records.find('Task', message.CallNr)) return no('callNotFound');
  const [from, to] = placesOf(message, records);
  if (!from || !to) return no('stockNotFound');
  // null means that the message names no order, undefined that the named one does not exist. The
  // checks below depend on this difference.
  const order = message.OrderID ? records.find('MaterialOrder', Number(message.OrderID)) : null;
  if (order === undefined) return no('orderNotFound');
  if (order && order.MaterialMasterNr !== material.NR) return no('notInOrder');
  // Must come before the comparison of amounts, or a finished order would be refused as
  // moreThanRemains.
  if (order && !order.Remaining) return no('orderCompleted');
  if (order && quantity > (order.Remaining ?? 0)) return no('moreThanRemains');
  // A van without a stock record counts as holding 0, so nothing can be taken from it.
  if (isVan(from) && quantity > (stockAt(records, from, material.NR)?.Quantity ?? 0)) {
    return no('moreThanInStock');
  }

  // From here on nothing is refused. A check added below this line could leave an order reduced
  // without a posting.
  if (order) takeOffOrder(records, order, quantity);
  if (isVan(from)) changeStock(records, from, material.NR, -quantity);
  if (isVan(to)) changeStock(records, to, material.NR, quantity);
  const NR = records.nextNumber('MaterialPosting');
  records.create('MaterialPosting', NR, {
    ID: String(NR),
    MaterialMaster: material.NR,
    OrderNr: order?.NR ?? 0,
    Quantity: quantity,
    FromType: from.type,
    FromNr: from.nr,
    ToType: to.type,
    ToNr: to.nr,
    TaskNr: message.CallNr ?? 0,
    SerialNo: message.MaterialItemID ?? '',
  });
  return { BookingNr: NR };
};

/**
 * These numbers are read by the material messages' own meaning, not by that of
 * WebServiceResultCode.
 */
function no(reason: keyof typeof refused): Outcome {
  return refused[reason] as number;
}

function findMaterial(records: RecordStore, id: string | null | undefined) {
  return records.all('MaterialMaster').find(({ ID }) => ID === id);
}

/**
 * Gives source and target in this order, with null for a place that was not found. A missing type
 * counts as 0.
 */
function placesOf(message: Moved, records: RecordStore): readonly [Place | null, Place | null] {
  return [
    findPlace(records, message.Stocklocation_from_type ?? 0, message.Stocklocation_from_id),
    findPlace(records, message.Stocklocation_to_type ?? 0, message.Stocklocation_to_id),
  ];
}

/** Vans and stores have an id. */
function findPlace(
  records: RecordStore,
  type: EnumMaterialTableType,
  id: string | null | undefined,
): Place | null {
  if (type === EnumMaterialTableType.enummaterialtabletype_engineer) {
    const engineer = records.all('Engineer').find(({ Id }) => Id === id);
    return engineer ? { type, nr: engineer.Nr } : null;
  }
  if (type === EnumMaterialTableType.enummaterialtabletype_store) {
    const store = records.all('MaterialStockLocation').find(({ ID }) => ID === id);
    return store ? { type, nr: store.NR } : null;
  }
  // Other types are not looked up: their id is ignored and the number is 0, so they do not lead to
  // stockNotFound.
  return { type, nr: 0 };
}

function isVan({ type }: Place): boolean {
  return type === EnumMaterialTableType.enummaterialtabletype_engineer;
}

function stockAt(records: RecordStore, { type, nr }: Place, materialNr: number) {
  return records
    .all('MaterialStock')
    .find(
      ({ Typ, TypNr, MaterialMasterNr }) => Typ === type && TypNr === nr && MaterialMasterNr === materialNr,
    );
}

/**
 * Adds the signed difference, and starts a record when the van has none of this material yet. That
 * happens only on the way in, as bookMaterial has checked the stock before it takes anything out.
 */
function changeStock(records: RecordStore, place: Place, materialNr: number, difference: number): void {
  const stock = stockAt(records, place, materialNr);
  const Quantity = roundTo((stock?.Quantity ?? 0) + difference);
  if (stock) return void records.change('MaterialStock', stock.NR, { Quantity });
  records.create('MaterialStock', records.nextNumber('MaterialStock'), {
    Typ: place.type,
    TypNr: place.nr,
    MaterialMasterNr: materialNr,
    Quantity,
  });
}

function takeOffOrder(records: RecordStore, order: WireRecord<'MaterialOrder'>, quantity: number): void {
  // Rounded because fractions drift: 0.3 - 0.2 gives 0.09999999999999998, and a booking of the
  // last 0.1 would then be more than remains. Of 10 ordered, a booking of 4 leaves 6 and a partial
  // order; another 6 leaves 0 and completes it.
  const Remaining = roundTo((order.Remaining ?? 0) - quantity);
  const Status =
    Remaining > 0
      ? EnumMaterialOrderStatus.enummaterialorderstatus_partiallycomplete
      : EnumMaterialOrderStatus.enummaterialorderstatus_complete;
  records.change('MaterialOrder', order.NR, { Remaining, Status });
}
