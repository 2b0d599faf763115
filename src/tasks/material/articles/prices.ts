import type { PurchasePackage } from '../../../core/entities/entity-types';
import { roundTo } from '../../../core/utility/values/numbers';

/** To the cent. The product of 1.5 and 1.15 falls a hair short of the half cent that it is, and is put right first. */
export function priceOf(quantity: number, unitPrice: number): number {
  return roundTo(roundTo(quantity * unitPrice, 8));
}

/** What the customer pays for one unit that stays. */
export function priceWithDeposit({
  PricePerDeliverUnit = 0,
  DepositPricePerUnit = 0,
}: PurchasePackage): number {
  return PricePerDeliverUnit + DepositPricePerUnit;
}
