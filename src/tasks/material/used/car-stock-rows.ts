import type { MaterialPosting, MaterialStock } from '../../../core/entities/entity-types';
import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import { isLeavingVan, isOnVan } from '../records/material-catalogue';
import { quantityIn, sumOf } from '../records/quantities';
import { type MaterialRow, sortMaterials } from '../records/material-row';
import { byMaterial, type PostingRow } from './postings-on-call';

/** What is on the van of one material at one place, and how much of it is booked on the call. */
export interface CarStockRow extends MaterialRow {
  readonly MaterialStock: MaterialStock;
  readonly Quantity: number;
  /** The server has so much of it, or will soon: it can't become less. */
  readonly settled: number;
  /** With all that is left on the van. */
  readonly highest: number;
}

export function carStockRows(
  stocks: readonly EntityGroup[],
  engineerNr: number | null,
  postings: readonly PostingRow[],
  isSettled: (posting: MaterialPosting) => boolean,
): CarStockRow[] {
  const booked = byMaterial(postings);
  const rows = stocks.flatMap(({ MaterialStock, MaterialMaster, MaterialGroup }): CarStockRow[] => {
    if (!MaterialStock || !MaterialMaster || !isOnVan(MaterialStock, engineerNr)) return [];
    const ofMaterial = (booked.get(MaterialMaster.NR) ?? []).map((posting) => posting.MaterialPosting);
    const ofServer = ofMaterial.filter(isSettled);
    const settled = quantityIn(ofServer);
    const open = ofMaterial.find((posting) => (posting.Quantity ?? 0) > 0 && !isSettled(posting));
    const Quantity = sumOf([settled, open?.Quantity]);
    const gone = quantityIn(ofServer.filter((posting) => !isLeavingVan(posting)));
    const highest = sumOf([MaterialStock.Quantity, gone]);
    return [{ MaterialStock, MaterialMaster, MaterialGroup, Quantity, settled, highest }];
  });
  return sortMaterials(rows);
}
