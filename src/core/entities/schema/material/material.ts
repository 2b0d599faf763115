import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** One serial-numbered piece of a material. */
export const MaterialTable = entityTable({
  idField: 'NR',
  modifiedField: 'ModifDate',
  summaryField: 'Text',
  lookupFields: {
    MaterialMaster: { entity: 'MaterialMaster', lookupProp: 'NR' },
  },
  fields: {
    NR: int,
    SerialID: text(40),
    Text: text(40),
    MaterialMaster: int,
    ModifDate: dateTime,
  },
});
