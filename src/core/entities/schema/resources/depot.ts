import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** A depot with its address. */
export const DepotTable = entityTable({
  idField: 'Nr',
  modifiedField: 'Modified',
  addressGroups: {
    Depot_Address0: { PostalCode: 'PostalCode', Street: 'Street', City: 'City', X: 'X', Y: 'Y' },
  },
  fields: {
    Nr: int,
    Name: text(30),
    PostalCode: text(10),
    Street: text(40),
    City: text(50),
    X: int,
    Y: int,
    Modified: dateTime,
  },
});
