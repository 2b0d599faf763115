import type { ReportedChanges } from '../../core/entities/entity-changes';
import { parseIntOrNull } from '../../core/utility/values/numbers';

/** The number of the one record of a type that a request carries; null for none, several or a text. */
export function getLocalChangeNr(localChanges: ReportedChanges, entityName: string): number | null {
  const ids = Object.keys(localChanges[entityName] ?? {});
  return ids.length === 1 ? parseIntOrNull(ids[0]) : null;
}

export function getLocalChangeNrs(localChanges: ReportedChanges, entityName: string): number[] {
  return Object.keys(localChanges[entityName] ?? {})
    .map(parseIntOrNull)
    .filter((id) => id !== null);
}
