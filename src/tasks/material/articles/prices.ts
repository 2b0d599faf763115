import type { PurchasePackage } from '../../../core/entities/entity-types';
import { add, roundTo } from '../../../core/utility/values/numbers';

/** To the cent. */
export function priceOf(quantity: number, unitPrice: number): number {
  return roundTo(quantity * unitPrice);
}

/** What the customer pays for one unit that stays. */
export function priceWithDeposit({
  PricePerDeliverUnit = 0,
  DepositPricePerUnit = 0,
}: PurchasePackage): number {
  return add(PricePerDeliverUnit, DepositPricePerUnit);
}
