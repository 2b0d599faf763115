import { entityTable } from '../entity-table';
import { dateTime, float, int, oneOf, text } from '../field-kinds';

/** An order of material from one holder to another; the device creates such records itself. */
export const MaterialOrderTable = entityTable({
  idField: 'NR',
  modifiedField: 'ModifDate',
  lookupFields: {
    MaterialMasterNr: { entity: 'MaterialMaster', lookupProp: 'NR' },
    UserNr: { entity: 'User', lookupProp: 'NR' },
    TaskNr: { entity: 'Task', lookupProp: 'Nr' },
  },
  fields: {
    NR: int,
    ID: text(20),
    MaterialMasterNr: int,
    Quantity: float,
    Timestamp: dateTime,
    UserNr: int,
    TaskNr: int,
    FromType: oneOf('EnumMaterialTableType'),
    FromNr: int,
    ToType: oneOf('EnumMaterialTableType'),
    ToNr: int,
    Status: oneOf('EnumMaterialOrderStatus'),
    Remaining: float,
    ModifDate: dateTime,
    TaskID: text(100),
  },
});
