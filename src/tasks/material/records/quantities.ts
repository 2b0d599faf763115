import { roundTo } from '../../../core/utility/values/numbers';

/** Fine enough for whatever is weighed or measured, and coarse enough to lose what calculating leaves behind. */
const decimals = 6;

/** As people write it: 0.3 for 0.1 and 0.2, and 0.375 for 0.375. */
export function roundQuantity(quantity: number): number {
  return roundTo(quantity, decimals);
}

export function sumOf(quantities: readonly (number | undefined)[]): number {
  return roundQuantity(quantities.reduce<number>((sum, quantity) => sum + (quantity ?? 0), 0));
}

/** Of all the records together. */
export function quantityIn(records: readonly { readonly Quantity?: number }[]): number {
  return sumOf(records.map(({ Quantity }) => Quantity));
}
