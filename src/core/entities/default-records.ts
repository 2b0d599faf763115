import { unsetDate } from '../dates/date-tests';
import { DataType } from './data-type';
import { EntityTables, type EntityName } from './entity-schema';
import type { CompleteRecord } from './entity-types';

/** What new records of these types start from: every field is there and says nothing yet. */
export const DefaultInterruption = defaultRecord('Interruption');
export const DefaultMaterialPosting = defaultRecord('MaterialPosting');
export const DefaultSCService2Call = defaultRecord('SCService2Call');
export const DefaultMaterialOrder = defaultRecord('MaterialOrder');

function defaultRecord<Name extends EntityName>(name: Name): CompleteRecord<Name> {
  const fields = Object.entries(EntityTables[name].fields);
  return Object.fromEntries(
    fields.map(([field, { type }]) => [field, neutralValue(type)]),
  ) as CompleteRecord<Name>;
}

function neutralValue(type: DataType): unknown {
  switch (type) {
    case DataType.TInt:
    case DataType.TFloat:
    case DataType.TEnum:
    case DataType.TDistance:
    case DataType.TDuration:
    case DataType.TCurrency:
      return 0;
    case DataType.TBool:
      return false;
    case DataType.TDate:
    case DataType.TDateTime:
    case DataType.TTime:
      return unsetDate;
    default:
      return '';
  }
}
