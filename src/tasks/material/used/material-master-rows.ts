import type { MaterialPosting } from '../../../core/entities/entity-types';
import type { MaterialRow } from '../records/material-row';
import { quantityIn } from '../records/quantities';
import { availableFor, type Quantities } from '../records/van-stock';
import { byMaterial, type PostingRow } from './postings-on-call';

/** A material, what of it is on the van, and how much of it is booked on the call. */
export interface MaterialMasterRow extends MaterialRow {
  readonly stockQuantity: number;
  readonly Quantity: number;
  /** The server has so much of it, or will soon: it can't become less. */
  readonly settled: number;
}

export function materialMasterRows(
  materials: readonly MaterialRow[],
  onVan: Quantities,
  postings: readonly PostingRow[],
  isSettled: (posting: MaterialPosting) => boolean,
): MaterialMasterRow[] {
  const booked = byMaterial(postings.filter(({ MaterialPosting }) => (MaterialPosting.Quantity ?? 0) > 0));
  return materials.map((row) => {
    const ofMaterial = (booked.get(row.MaterialMaster.NR) ?? []).map((posting) => posting.MaterialPosting);
    const open = ofMaterial.filter((posting) => !isSettled(posting));
    return {
      ...row,
      stockQuantity: availableFor(open, onVan.get(row.MaterialMaster.NR)),
      Quantity: quantityIn(ofMaterial),
      settled: quantityIn(ofMaterial.filter(isSettled)),
    };
  });
}
