import { entityTable } from '../entity-table';
import { dateTime, int } from '../field-kinds';

/** The link between a call and a purchase. */
export const Task2PurchaseTable = entityTable({
  idField: 'NR',
  modifiedField: 'ModifiedDate',
  lookupFields: {
    TaskNr: { entity: 'Task', lookupProp: 'Nr' },
    PurchaseNr: { entity: 'Purchase', lookupProp: 'NR' },
  },
  fields: {
    NR: int,
    TaskNr: int,
    PurchaseNr: int,
    ModifiedDate: dateTime,
  },
});
