import { entityTable } from '../entity-table';
import { dateTime, int, oneOf, text } from '../field-kinds';

/** One event in the history of an object. */
export const ObjectHistoryTable = entityTable({
  idField: 'Nr',
  modifiedField: 'ModifiedAt',
  lookupFields: {
    ObjectNr: { entity: 'Object', lookupProp: 'Nr' },
    TaskNr: { entity: 'Task', lookupProp: 'Nr' },
  },
  fields: {
    Nr: int,
    ObjectNr: int,
    Date: dateTime,
    TaskNr: int,
    Type: oneOf('EnumObjectHistoryType'),
    Name: text(50),
    Phone: text(25),
    Info: text(250),
    ModifiedAt: dateTime,
  },
});
