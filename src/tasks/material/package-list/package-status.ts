import { type PackageListEntry, PackageScanStatus } from '../../../state/call-process/package-list-entry';

const { Untreated, Missed, Scanned } = PackageScanStatus;

export function getPackagesByStatus(
  entries: readonly PackageListEntry[],
  status: PackageScanStatus,
): readonly PackageListEntry[] {
  return entries.filter((entry) => entry.status === status);
}

export function isDone({ status }: PackageListEntry): boolean {
  return status !== Untreated;
}

/** What is open comes first, then what is missing. */
export function firstToDo(entries: readonly PackageListEntry[]): PackageListEntry | undefined {
  const [first] = [Untreated, Missed, Scanned].flatMap((status) => getPackagesByStatus(entries, status));
  return first;
}

/** Once around the list; after a package that was just dealt with, from the top. */
export function nextToDo(
  entries: readonly PackageListEntry[],
  current: PackageListEntry,
): PackageListEntry | undefined {
  const next = entries.indexOf(current) + 1;
  return firstToDo([...entries.slice(next), ...entries.slice(0, next)]);
}

export interface PackagePieSlice {
  readonly amount: number;
  readonly color: string;
  readonly legend?: string;
}

/** What is still open is the ground of the ring. */
export function generatePieChart(
  entries: readonly PackageListEntry[],
  { checkedLabel, missedLabel }: { readonly checkedLabel?: string; readonly missedLabel?: string } = {},
): readonly PackagePieSlice[] {
  if (!entries.length) return [];
  return [
    { amount: getPackagesByStatus(entries, Scanned).length, color: 'success', legend: checkedLabel },
    { amount: getPackagesByStatus(entries, Missed).length, color: 'warning', legend: missedLabel },
  ];
}
