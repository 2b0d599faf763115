import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** An entry of a report's dictionary of choices. */
export const ReportDictionaryTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  fields: {
    NR: int,
    Name: text(80),
    Value: text(4000),
    FilterKey: text(80),
    Dictionary: text(30),
    Modified: dateTime,
  },
});
