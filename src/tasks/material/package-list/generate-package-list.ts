/*
 * Turns the package rows of a stop into the entries that the unloading screen shows, and merges
 * them with what has been recorded so far. generatePackageList filters, sorts and maps fresh rows,
 * which can tell only missing from untreated. keepStatus then lays the earlier status over them,
 * with the missing mark of the record taking precedence.
 */
import { splitFieldSpec } from '../../../core/entities/split-field-spec';
import { sortBy } from '../../../core/utility/records/lists';
import { isPlainObject } from '../../../core/utility/values/type-tests';
import {
  compareByEntityProperty,
  createConditionPredicate,
} from '../../../expressions/conditions/entity-group-rows';
import { type PackageListEntry, PackageScanStatus } from '../../../state/call-process/package-list-entry';
import { type HandlingField, isExpected, isMissing } from '../../../work/visits/package-stop';
import type { PackageRow } from '../packages/package-rows';
import type { PackageListConfig } from './package-list-config';

const { Untreated, Missed, Scanned } = PackageScanStatus;

/** The packages to unload. `mark` is the one that the stop is about. */
export function generatePackageList(
  rows: readonly PackageRow[],
  { filterBy, sortBy: spec = '' }: PackageListConfig,
  mark: HandlingField,
): readonly PackageListEntry[] {
  const isWanted = isPlainObject(filterBy) ? createConditionPredicate(filterBy!) : () => true;
  const wanted = rows.filter((row) => isExpected(row.PurchasePackage, mark) && isWanted(row));
  // Sorting needs both an entity and a field; with an incomplete spec the rows keep their order. A
  // direction other than DESC means ascending.
  const [entity, field, direction] = splitFieldSpec(spec);
  const sorted =
    entity && field ? sortBy(wanted, compareByEntityProperty(entity, field, direction === 'DESC')) : wanted;
  return sorted.map((row) => toEntry(row, mark));
}

/** The packages as the call has them now, with what was done to them already. Another screen may have done it. */
export function keepStatus(
  packages: readonly PackageListEntry[],
  earlier: readonly PackageListEntry[],
): readonly PackageListEntry[] {
  const known = new Map(earlier.map((entry) => [entry.id, entry]));
  return packages.map((entry) => {
    const { status = entry.status, manualMode } = known.get(entry.id) ?? {};
    // The record wins: a package that was scanned here but is marked missing elsewhere becomes
    // Missed.
    if (entry.status === Missed) return entry;
    // It was Missed before, but the record no longer says so: the package has turned up on another
    // screen. It becomes Scanned and counts as typed, since no camera read it here.
    if (status === Missed) return { ...entry, status: Scanned, manualMode: true };
    return { ...entry, status, ...(manualMode !== undefined && { manualMode }) };
  });
}

function toEntry({ Task, Purchase, PurchasePackage }: PackageRow, mark: HandlingField): PackageListEntry {
  // Blank parts are dropped before joining, so a single part stands without the separator.
  const place = [Task.UserField2, Purchase?.USERFIELD1].filter(Boolean).join(' | ');
  return {
    id: String(PurchasePackage.NR),
    identCode: PurchasePackage.IdentCode ?? '',
    caption: { attrName: 'kvx-CustomText', customText: 'Bitte alle PIDs scannen' },
    header: { attrName: 'kvx-CustomText', customText: `Stopp: ${place}` },
    details: [
      { label: 'Gestellfachnummer', attrName: PurchasePackage.USERFIELD2 ?? '' },
      { label: 'Kommissionierzone', attrName: PurchasePackage.USERFIELD1 ?? '' },
    ],
    status: isMissing(PurchasePackage, mark) ? Missed : Untreated,
  };
}
