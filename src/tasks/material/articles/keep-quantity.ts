import type { PurchasePackage } from '../../../core/entities/entity-types';
import { priceOf, priceWithDeposit } from './prices';

/**
 * The position as it is when the customer keeps so much of it: null stands for all that was delivered, which needs no
 * reason. Without a new reason the position keeps its own.
 */
export function keepQuantity(
  position: PurchasePackage,
  quantity: number | null,
  reason = position.ReturnsReason,
): PurchasePackage {
  const { DeliverQuantity = 0 } = position;
  const ActualQuantity = quantity ?? DeliverQuantity;
  return {
    ...position,
    ActualQuantity,
    TotalPrice: priceOf(ActualQuantity, priceWithDeposit(position)),
    ReturnsReason: ActualQuantity === DeliverQuantity ? 0 : reason,
  };
}
