import { entityTable } from '../entity-table';
import { dateTime, float, int } from '../field-kinds';

/** The price of a service. */
export const SCPriceListTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  summaryField: 'Name',
  lookupFields: {
    ServiceNr: { entity: 'SCService', lookupProp: 'NR' },
  },
  fields: {
    NR: int,
    Modified: dateTime,
    ServiceNr: int,
    Price: float,
  },
});
