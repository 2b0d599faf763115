import { entityTable } from '../entity-table';
import { bool, dateTime, float, int, text, translation } from '../field-kinds';

/** The article master of a material. */
export const MaterialMasterTable = entityTable({
  idField: 'NR',
  modifiedField: 'ModifDate',
  summaryField: 'Name',
  lookupFields: {
    GroupNr: { entity: 'MaterialGroup', lookupProp: 'NR' },
  },
  fields: {
    NR: int,
    ID: text(40),
    GroupNr: int,
    Name: text(80),
    Text: text(250),
    Price: float,
    Unit: text(10),
    PackingUnit: float,
    ProcurementType: text(10),
    DeliveryTime: int,
    MinimumStock: int,
    ModifDate: dateTime,
    HasSerialNumber: bool,
    OrderSize: float,
    Teams: text(100),
    WeightInGramm: int,
    VolumeInLiters: float,
    LocalizationID: translation,
    DescriptionLocalizationID: translation,
  },
});
