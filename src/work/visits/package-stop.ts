import type { PurchasePackage, Task } from '../../core/entities/entity-types';
import { EnumPackageHandlingState } from '../../core/entities/enums/material/enum-package-handling-state';
import { isDepotStopOrRelatedCall } from '../day/calls-and-tours';

/** A package has a mark for its way onto the truck and one for its way off it. */
export type HandlingField = 'pickUpPackageHandlingState' | 'deliveryPackageHandlingState';

/** The mark that a stop is about. */
export function handlingFieldOf(stop: Task): HandlingField {
  return isDepotStopOrRelatedCall(stop) ? 'pickUpPackageHandlingState' : 'deliveryPackageHandlingState';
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

/** It wasn't loaded, so nobody can expect it at the customer's. */
export function isLeftAtDepot({ pickUpPackageHandlingState }: PurchasePackage): boolean {
  return pickUpPackageHandlingState === EnumPackageHandlingState.package_handling_status_missing;
}

/** It wasn't loaded, or wasn't there when the rest was handed over. */
export function isMissing(entry: PurchasePackage): boolean {
  const { package_handling_status_missing: missing } = EnumPackageHandlingState;
  return isLeftAtDepot(entry) || entry.deliveryPackageHandlingState === missing;
}
