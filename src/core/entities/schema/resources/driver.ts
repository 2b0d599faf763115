import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** A driver who can be assigned to a tour. */
export const DriverTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  fields: {
    NR: int,
    Id: text(80),
    Name: text(80),
    Modified: dateTime,
  },
});
