import { asArray } from '../utility/records/lists';
import type { ReportedChanges } from './entity-changes';
import type { EntityId } from './entity-slice';

/** Of a record that was made here and that the office hasn't numbered yet. */
export function isTemporaryId(id: EntityId): boolean {
  return Number(id) < 0;
}

/**
 * The number for a record that the server does not know yet: the negative one closest to zero that is free.
 * Taken are, beside the stored records, the numbers handed out in the same batch and those that queued
 * requests still mean (`negativeIdsOf`): the server's answer would rename the wrong record.
 */
export function nextFreeNegativeId(
  records: Readonly<Record<string, unknown>>,
  taken: number | readonly number[] = [],
): number {
  return nextFreeNegativeIds(1, records, asArray(taken))[0];
}

/** The same for several records that are made together. */
export function nextFreeNegativeIds(
  count: number,
  records: Readonly<Record<string, unknown>>,
  taken: readonly number[] = [],
): number[] {
  const takenIds = new Set(taken);
  const free: number[] = [];
  for (let candidate = -1; free.length < count; candidate--)
    if (!Object.hasOwn(records, candidate) && !takenIds.has(candidate)) free.push(candidate);
  return free;
}

/** The temporary numbers of a type that changes on their way to the server still mean. */
export function negativeIdsOf(entityName: string, changes: readonly ReportedChanges[]): number[] {
  return changes
    .flatMap((change) => Object.keys(change[entityName] ?? {}))
    .map(Number)
    .filter((id) => id < 0);
}
