import type { EntityName } from '../../../src/core/entities/entity-schema';
import { neutralRecord } from '../../records/neutral-record';
import type { WireRecord } from '../../records/wire-record';

/** Whole records from the fields that tell something. */
export function recordList<Name extends EntityName>(
  entity: Name,
  records: readonly Partial<WireRecord<Name>>[],
): WireRecord<Name>[] {
  const neutral = neutralRecord(entity);
  return records.map((record) => ({ ...neutral, ...record }));
}
