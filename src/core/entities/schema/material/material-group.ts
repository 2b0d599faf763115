import { entityTable } from '../entity-table';
import { dateTime, int, text, translation } from '../field-kinds';

/** A group of materials. */
export const MaterialGroupTable = entityTable({
  idField: 'NR',
  modifiedField: 'ModifDate',
  summaryField: 'Name',
  fields: {
    NR: int,
    ID: text(40),
    Name: text(80),
    ModifDate: dateTime,
    LocalizationID: translation,
  },
});
