import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** A group of services. */
export const SCServiceGroupTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  fields: {
    NR: int,
    Modified: dateTime,
    Id: text(40),
    Name: text(80),
  },
});
