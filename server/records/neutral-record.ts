import { DataType } from '../../src/core/entities/data-type';
import { type EntityName, EntitySchema } from '../../src/core/entities/entity-schema';
import type { WireRecord } from './wire-record';

/** A record with every field of its type and nothing in them, as the server sends what nobody has filled in. */
export function neutralRecord<Name extends EntityName>(entity: Name): WireRecord<Name> {
  const fields = Object.values(EntitySchema[entity].fields);
  return Object.fromEntries(fields.map(({ name, type }) => [name, neutralValue(type)])) as WireRecord<Name>;
}

function neutralValue(type: DataType): unknown {
  switch (type) {
    case DataType.TDate:
    case DataType.TDateTime:
    case DataType.TTime:
    case DataType.TGUID:
      return null;
    case DataType.TBool:
      return false;
    case DataType.TInt:
    case DataType.TEnum:
    case DataType.TFloat:
    case DataType.TCurrency:
    case DataType.TDistance:
    case DataType.TDuration:
      return 0;
    default:
      return '';
  }
}
