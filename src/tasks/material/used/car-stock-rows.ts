import type { MaterialPosting, MaterialStock } from '../../../core/entities/entity-types';
import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import { quantityIn, sumOf } from '../records/quantities';
import { type MaterialRow, sortMaterials } from '../records/material-row';
import { availableFor, isOnVan, type Quantities } from '../records/van-stock';
import { byMaterial, type PostingRow } from './postings-on-call';

/** What is on the van of one material at one place, and how much of it is booked on the call. */
export interface CarStockRow extends MaterialRow {
  readonly MaterialStock: MaterialStock;
  /** What is left of it for the call. */
  readonly stockQuantity: number;
  readonly Quantity: number;
  /** The server has so much of it, or will soon: it can't become less. */
  readonly settled: number;
  readonly highest: number;
}

export function carStockRows(
  stocks: readonly EntityGroup[],
  engineerNr: number | null,
  changes: Quantities,
  postings: readonly PostingRow[],
  isSettled: (posting: MaterialPosting) => boolean,
): CarStockRow[] {
  const onCall = byMaterial(postings);
  const rows = stocks.flatMap(({ MaterialStock, MaterialMaster, MaterialGroup }): CarStockRow[] => {
    if (!MaterialStock || !MaterialMaster || !isOnVan(MaterialStock, engineerNr)) return [];
    const ofMaterial = (onCall.get(MaterialMaster.NR) ?? []).map((posting) => posting.MaterialPosting);
    const settled = quantityIn(ofMaterial.filter(isSettled));
    const open = ofMaterial.filter((posting) => !isSettled(posting));
    const booked = open.find((posting) => (posting.Quantity ?? 0) > 0);
    const onVan = sumOf([MaterialStock.Quantity, changes.get(MaterialMaster.NR)]);
    const stockQuantity = availableFor(open, onVan);
    return [
      {
        MaterialStock,
        MaterialMaster,
        MaterialGroup,
        stockQuantity,
        Quantity: sumOf([settled, booked?.Quantity]),
        settled,
        highest: sumOf([settled, stockQuantity]),
      },
    ];
  });
  return sortMaterials(rows);
}
