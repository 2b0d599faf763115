import type { DataType } from '../../src/core/entities/data-type';
import type { EntityRecord } from '../../src/core/entities/entity-slice';

export interface RecordField {
  readonly name: string;
  readonly type: DataType;
}

/** Every field of its type, as the server sends a record: what nobody has filled in is null. */
export function wholeRecord(record: EntityRecord, fields: readonly RecordField[]): EntityRecord {
  return { ...record, ...Object.fromEntries(fields.map(({ name }) => [name, record[name] ?? null])) };
}
