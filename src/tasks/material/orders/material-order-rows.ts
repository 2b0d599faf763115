import type { MaterialMaster, MaterialOrder, MaterialPosting } from '../../../core/entities/entity-types';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import { groupBy } from '../../../core/utility/records/lists';
import { quantityIn, roundQuantity } from '../records/quantities';

export type MaterialOrdersType =
  'ALL_MATERIAL_ORDERS' | 'MATERIAL_ORDERS_FOR_CALL' | 'MATERIAL_ORDERS_FOR_CAR_STOCK';

/** An order with what has come of it. */
export interface MaterialOrderRow {
  readonly MaterialMaster: MaterialMaster;
  readonly MaterialOrder: MaterialOrder;
  readonly postings: readonly MaterialPosting[];
  /** Booked on this device: the server hasn't taken it off the order yet. */
  readonly bookingAmount: number;
  /** The part of it that is on its way and can't be changed any more. */
  readonly amountUnderWay: number;
  readonly open: number;
}

export function materialOrderRows(
  orders: readonly EntityGroup[],
  allPostings: readonly MaterialPosting[],
  isOnlyHere: (posting: MaterialPosting) => boolean,
): MaterialOrderRow[] {
  const byOrder = groupBy(allPostings, ({ OrderNr }) => OrderNr ?? 0);
  return orders.flatMap(({ MaterialMaster, MaterialOrder }) => {
    if (!MaterialMaster || !MaterialOrder) return [];
    const postings = MaterialOrder.NR > 0 ? (byOrder.get(MaterialOrder.NR) ?? []) : [];
    const local = postings.filter(({ NR }) => NR < 0);
    const bookingAmount = quantityIn(local);
    return {
      MaterialMaster,
      MaterialOrder,
      postings,
      bookingAmount,
      amountUnderWay: quantityIn(local.filter((posting) => !isOnlyHere(posting))),
      open: roundQuantity((MaterialOrder.Remaining ?? 0) - bookingAmount),
    };
  });
}

/** Serial numbers of pieces that the server has, or hasn't yet. */
export function serialNumbersOf({ postings }: MaterialOrderRow, isLocal: boolean): string {
  const pieces = postings.filter(({ NR, SerialNo }) => SerialNo && NR < 0 === isLocal);
  return pieces.map(({ SerialNo }) => SerialNo).join(',');
}

/** A store may have the engineer's number, too. */
export function isForVan({ MaterialOrder }: MaterialOrderRow, engineerNr: number | null): boolean {
  const { ToType, ToNr } = MaterialOrder;
  return ToType === EnumMaterialTableType.enummaterialtabletype_engineer && ToNr === engineerNr;
}
