import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import type { PurchasePackage, Task } from '../../../core/entities/entity-types';
import { sortBy } from '../../../core/utility/records/lists';
import { type HandlingField, isExpected, isHandled, isMissing } from '../../../work/visits/package-stop';

/** A package with the call that it belongs to. */
export interface PackageRow extends EntityGroup {
  readonly Task: Task;
  readonly PurchasePackage: PurchasePackage;
}

interface LoadingOrder {
  readonly field: HandlingField;
  /** Loads in the order of the tour instead of the last delivery first. */
  readonly loadingInDeliverySequence?: boolean;
}

const placeInTour = ({ Task }: PackageRow) => Task.TourSequence ?? 0;

/** The packages of a stop in the order in which they go on or off the truck. */
export function arrangePackages(
  rows: readonly PackageRow[],
  { field, loadingInDeliverySequence }: LoadingOrder,
): readonly PackageRow[] {
  const expected = rows.filter(({ PurchasePackage }) => isExpected(PurchasePackage, field));
  // Calls without a place of their own must not be mixed up either.
  const inTour = sortBy(expected, (a, b) => placeInTour(a) - placeInTour(b) || a.Task.Nr - b.Task.Nr);
  return loadingInDeliverySequence ? inTour : inTour.reverse();
}

/** Tells whether packages that belong further into the truck are still outside when this one is loaded. */
export function createSkipTest(
  rows: readonly PackageRow[],
  loadingInDeliverySequence = false,
): (row: PackageRow) => boolean {
  const outside = rows.filter(
    ({ PurchasePackage }) => !isHandled(PurchasePackage, 'pickUpPackageHandlingState'),
  );
  const direction = loadingInDeliverySequence ? -1 : 1;
  const next = outside.reduce((place, row) => Math.max(place, direction * placeInTour(row)), -Infinity);
  return (row) => direction * placeInTour(row) < next;
}

export interface PackagePie {
  readonly volume: number;
  readonly finished: number;
  readonly slices: readonly { readonly amount: number; readonly color: string }[];
}

/** How far the packages of one call have come. Missing ones count, too. */
export function packagePie(rows: readonly PackageRow[], callNr: number, field: HandlingField): PackagePie {
  const packages = rows.flatMap(({ Task, PurchasePackage }) => (Task.Nr === callNr ? PurchasePackage : []));
  const finished = packages.filter((entry) => isHandled(entry, field)).length;
  const missing = packages.filter((entry) => isMissing(entry)).length;
  return {
    volume: packages.length,
    finished,
    slices: [
      { amount: finished, color: 'success' },
      { amount: missing, color: 'danger' },
    ],
  };
}
