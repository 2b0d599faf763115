import { entityTable } from '../entity-table';
import { dateTime, float, int, oneOf } from '../field-kinds';

/** The stock of one material at one stock holder (engineer, store, depot and so on, by `Typ` and `TypNr`). */
export const MaterialStockTable = entityTable({
  idField: 'NR',
  modifiedField: 'ModifDate',
  lookupFields: {
    MaterialMasterNr: { entity: 'MaterialMaster', lookupProp: 'NR' },
  },
  fields: {
    NR: int,
    TypNr: int,
    Typ: oneOf('EnumMaterialTableType'),
    MaterialMasterNr: int,
    Quantity: float,
    QuantityReserved: float,
    QuantityOrdered: float,
    ModifDate: dateTime,
    MinimumStock: float,
  },
});
