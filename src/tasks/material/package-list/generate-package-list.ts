import { splitFieldSpec } from '../../../core/entities/split-field-spec';
import { sortBy } from '../../../core/utility/records/lists';
import { isPlainObject } from '../../../core/utility/values/type-tests';
import {
  compareByEntityProperty,
  createConditionPredicate,
} from '../../../expressions/conditions/entity-group-rows';
import { type PackageListEntry, PackageScanStatus } from '../../../state/call-process/package-list-entry';
import { isLeftAtDepot } from '../../../work/visits/package-stop';
import type { PackageRow } from '../packages/package-rows';
import type { PackageListConfig } from './package-list-config';

/** The packages to unload. Those that were missing at the depot are on no truck. */
export function generatePackageList(
  rows: readonly PackageRow[],
  { filterBy, sortBy: spec = '' }: PackageListConfig,
): readonly PackageListEntry[] {
  const isWanted = isPlainObject(filterBy) ? createConditionPredicate(filterBy!) : () => true;
  const wanted = rows.filter((row) => !isLeftAtDepot(row.PurchasePackage) && isWanted(row));
  const [entity, field, direction] = splitFieldSpec(spec);
  const sorted =
    entity && field ? sortBy(wanted, compareByEntityProperty(entity, field, direction === 'DESC')) : wanted;
  return sorted.map(toEntry);
}

/** The packages as the call has them now, with what was done to them already. */
export function keepStatus(
  packages: readonly PackageListEntry[],
  earlier: readonly PackageListEntry[],
): readonly PackageListEntry[] {
  const known = new Map(earlier.map((entry) => [entry.id, entry]));
  return packages.map((entry) => {
    const { status = entry.status, manualMode } = known.get(entry.id) ?? {};
    return { ...entry, status, ...(manualMode !== undefined && { manualMode }) };
  });
}

function toEntry({ Task, Purchase, PurchasePackage }: PackageRow): PackageListEntry {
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
    status: PackageScanStatus.Untreated,
  };
}
