import type { MaterialPosting, MaterialStock } from '../../../core/entities/entity-types';
import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import { isOnVan } from '../records/material-catalogue';
import { type MaterialRow, sortMaterials } from '../records/material-row';
import { byMaterial, type PostingRow } from './postings-on-call';

/** What is on the van of one material at one place, and how much of it is booked on the call. */
export interface CarStockRow extends MaterialRow {
  readonly MaterialStock: MaterialStock;
  readonly Quantity: number;
  readonly isReadOnly: boolean;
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
    const Quantity = ofMaterial.find((posting) => (posting.Quantity ?? 0) > 0)?.Quantity ?? 0;
    const isReadOnly = ofMaterial.some(isSettled);
    return [{ MaterialStock, MaterialMaster, MaterialGroup, Quantity, isReadOnly }];
  });
  return sortMaterials(rows);
}
