import type { MaterialPosting } from '../../../core/entities/entity-types';
import { quantityIn } from '../records/quantities';
import { byMaterial, type PostingRow } from './postings-on-call';

/** A material used on the call: the booking that a tap leads on with, and what all of them together say. */
export interface BookedMaterialRow extends Pick<
  PostingRow,
  'MaterialPosting' | 'MaterialMaster' | 'MaterialGroup'
> {
  readonly Quantity: number;
  /** The server has so much of it, or will soon: it can't become less. */
  readonly settled: number;
  readonly EnableItemClick: boolean;
}

/** One row for each material, in the order in which they were first booked. */
export function bookedMaterialRows(
  postings: readonly PostingRow[],
  isSettled: (posting: MaterialPosting) => boolean,
  isClickable: (row: PostingRow) => boolean,
): BookedMaterialRow[] {
  const booked = postings.filter(({ MaterialPosting }) => (MaterialPosting.Quantity ?? 0) > 0);
  return [...byMaterial(booked).values()].map((rows) => {
    // What the server has keeps its serial number when another piece is taken.
    const shown = rows.find(({ MaterialPosting }) => !isSettled(MaterialPosting)) ?? rows[0];
    return {
      MaterialPosting: shown.MaterialPosting,
      MaterialMaster: shown.MaterialMaster,
      MaterialGroup: shown.MaterialGroup,
      Quantity: quantityIn(rows.map(({ MaterialPosting }) => MaterialPosting)),
      settled: quantityIn(rows.map(({ MaterialPosting }) => MaterialPosting).filter(isSettled)),
      EnableItemClick: isClickable(shown),
    };
  });
}

/**
 * What the steps behind are about when no booking was tapped: the latest that the server doesn't know, rather a piece with a
 * serial number than a handful of screws.
 */
export function latestPosting(
  postings: readonly PostingRow[],
  isSettled: (posting: MaterialPosting) => boolean,
): MaterialPosting | undefined {
  const taken = postings.filter(
    ({ MaterialPosting }) => (MaterialPosting.Quantity ?? 0) > 0 && !isSettled(MaterialPosting),
  );
  const piece = taken.findLast(({ MaterialMaster }) => MaterialMaster?.HasSerialNumber) ?? taken.at(-1);
  return piece?.MaterialPosting;
}
