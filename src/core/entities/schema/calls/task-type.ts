import { entityTable } from '../entity-table';
import { dateTime, int, text, translation } from '../field-kinds';

/** A kind of call with its scheduler colour. */
export const TaskTypeTable = entityTable({
  idField: 'Nr',
  modifiedField: 'Modified',
  fields: {
    Nr: int,
    Name: text(60),
    ID: text(64),
    ColorSched: int,
    LocalizationID: translation,
    Modified: dateTime,
  },
});
