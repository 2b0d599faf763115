import { entityTable } from '../entity-table';
import { dateTime, float, int, oneOf, text } from '../field-kinds';

/** A booking that moves a quantity of a material from one holder to another; the device creates such records itself. */
export const MaterialPostingTable = entityTable({
  idField: 'NR',
  modifiedField: 'ModifDate',
  lookupFields: {
    MaterialMaster: { entity: 'MaterialMaster', lookupProp: 'NR' },
    OrderNr: { entity: 'MaterialOrder', lookupProp: 'NR' },
    FromNr: { entity: 'Engineer', lookupProp: 'Nr' },
    TaskNr: { entity: 'Task', lookupProp: 'Nr' },
  },
  fields: {
    NR: int,
    ID: text(20),
    MaterialMaster: int,
    OrderNr: int,
    Quantity: float,
    FromType: oneOf('EnumMaterialTableType'),
    FromNr: int,
    ToType: oneOf('EnumMaterialTableType'),
    ToNr: int,
    TaskNr: int,
    ModifDate: dateTime,
    Userfield1: text(100),
    Userfield2: text(100),
    Userfield3: text(100),
    SerialNo: text(30),
  },
});
