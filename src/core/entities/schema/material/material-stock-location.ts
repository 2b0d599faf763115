import { entityTable } from '../entity-table';
import { dateTime, int, oneOf, text } from '../field-kinds';

/** A stock location (store) with its address. */
export const MaterialStockLocationTable = entityTable({
  idField: 'NR',
  modifiedField: 'ModifDate',
  addressGroups: {
    QVSmtLagerort_Address0: {
      Country: 'Country',
      PostalCode: 'PostalCode',
      City: 'City',
      Street: 'Street',
      HouseNr: 'HouseNumber',
    },
  },
  fields: {
    NR: int,
    ID: text(20),
    Name: text(40),
    Type: oneOf('EnumMaterialTableType'),
    TypeNr: int,
    Country: text(3),
    PostalCode: text(10),
    City: text(50),
    Street: text(40),
    HouseNumber: text(3),
    ModifDate: dateTime,
  },
});
