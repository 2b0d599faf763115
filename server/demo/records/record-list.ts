import type { EntityName } from '../../../src/core/entities/entity-schema';
import type { WireRecord } from '../../records/wire-record';

/** Records of a type, by the fields that tell something. */
export function recordList<Name extends EntityName>(
  _entity: Name,
  records: readonly Partial<WireRecord<Name>>[],
): readonly WireRecord<Name>[] {
  return records as readonly WireRecord<Name>[];
}
