import type { PurchasePackage, Task } from '../../core/entities/entity-types';
import { EnumPackageHandlingState } from '../../core/entities/enums/material/enum-package-handling-state';
import { isDepotStopOrRelatedCall } from '../day/calls-and-tours';

/** A package has a mark for its way onto the truck and one for its way off it. */
export type HandlingField = 'pickUpPackageHandlingState' | 'deliveryPackageHandlingState';

/** The mark that a stop is about. */
export function handlingFieldOf(stop: Task | null | undefined): HandlingField {
  return stop && isDepotStopOrRelatedCall(stop)
    ? 'pickUpPackageHandlingState'
    : 'deliveryPackageHandlingState';
}

/** The calls whose packages are loaded or handed over at a stop. */
export function callsHandledAt(stop: Task, calls: readonly Task[]): readonly number[] {
  return stop.DepotStop ? deliveriesFrom(stop, calls) : [stop.RelationNr || stop.Nr];
}

/** The calls whose packages leave the truck at a stop. */
export function callsUnloadedAt(stop: Task, calls: readonly Task[]): readonly number[] {
  return stop.DepotStop ? deliveriesFrom(stop, calls) : [stop.Nr];
}

function deliveriesFrom(depot: Task, calls: readonly Task[]): readonly number[] {
  return calls.filter(({ DepotTaskNr }) => DepotTaskNr === depot.Nr).map(({ Nr }) => Nr);
}

/** Loaded or handed over, by hand or by scan; a missing one isn't. */
export function isHandled(purchasePackage: PurchasePackage, field: HandlingField): boolean {
  return (purchasePackage[field] ?? 0) > 0;
}

/** What wasn't loaded is on no truck, but may still turn up where it is loaded. */
export function isExpected(purchasePackage: PurchasePackage, field: HandlingField): boolean {
  return field === 'pickUpPackageHandlingState' || !isMissing(purchasePackage, 'pickUpPackageHandlingState');
}

/** It wasn't loaded, or wasn't there when the rest was handed over: nobody gets it, pays for it or reports it. */
export function isMissing(
  purchasePackage: PurchasePackage,
  field: HandlingField = 'deliveryPackageHandlingState',
): boolean {
  const marks = [purchasePackage.pickUpPackageHandlingState, purchasePackage[field]];
  return marks.includes(EnumPackageHandlingState.package_handling_status_missing);
}
