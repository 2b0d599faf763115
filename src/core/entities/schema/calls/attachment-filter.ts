import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** An attachment rule of a call type: a file extension with a minimum and a maximum. */
export const AttachmentFilterTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  lookupFields: {
    TaskTypeNr: { entity: 'TaskType', lookupProp: 'Nr' },
  },
  fields: {
    NR: int,
    Extension: text(60),
    TaskTypeNr: int,
    Minimum: int,
    Maximum: int,
    Modified: dateTime,
  },
});
