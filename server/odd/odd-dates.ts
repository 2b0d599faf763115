import { DataType } from '../../src/core/entities/data-type';
import type { EntityRecord } from '../../src/core/entities/entity-slice';
import type { RecordField } from '../records/whole-record';

/** All that servers write for a date that nobody has set. As a time of day the last one is midnight. */
const unsetDates = ['', '0001-01-01T00:00:00', '1899-12-30T00:00:00'];

const formsOf: Readonly<Partial<Record<DataType, readonly string[]>>> = {
  [DataType.TDate]: unsetDates,
  [DataType.TDateTime]: unsetDates,
  [DataType.TTime]: unsetDates.slice(0, -1),
};

/** The record with its unset dates written in turn in each of the ways in which some servers do. */
export function withOddDates(record: EntityRecord, fields: readonly RecordField[]): EntityRecord {
  const unset = fields.filter(({ name, type }) => record[name] === null && formsOf[type]);
  const written = unset.map(({ name, type }, place) => {
    const forms = formsOf[type]!;
    return [name, forms[place % forms.length]];
  });
  return { ...record, ...Object.fromEntries(written) };
}
