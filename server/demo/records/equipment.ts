import { DataType } from '../../../src/core/entities/data-type';
import type { EntityRecord, EntityTypeDescription } from '../../../src/core/entities/entity-slice';
import { recordList } from './record-list';

const plant = '5a0c3f0e-0001-4c1d-9d0e-000000000001';
const pump = '5a0c3f0e-0001-4c1d-9d0e-000000000002';
const hall = '5a0c3f0e-0002-4c1d-9d0e-000000000010';
const circulationPump = '5a0c3f0e-0002-4c1d-9d0e-000000000012';

export const objectTypes = recordList('ObjectType', [
  { GUID: plant, Name: 'Plant', ExtID: 'PLANT', LocalizationID: 'object.plant' },
  { GUID: pump, Name: 'Pump', ExtID: 'PUMP', LocalizationID: 'object.pump', EntityName: 'Checklist' },
]);

export const objectTypeParents = recordList('ObjectTypeParents', [
  { GUID: '5a0c3f0e-0003-4c1d-9d0e-000000000001', ParentType: plant, ChildType: pump },
]);

export const objects = recordList('Object', [
  { Nr: 10, Id: 'O-10', Name: 'Pool water plant', GUID: hall, ObjectTypeGUID: plant, CustomerNr: 2 },
  {
    Nr: 12,
    Id: 'O-12',
    Name: 'Circulation pump 2',
    GUID: circulationPump,
    ParentGUID: hall,
    ObjectTypeGUID: pump,
    CustomerNr: 2,
  },
]);

/** A type that only this server knows; its records tell more about an object. */
export const checklistType: EntityTypeDescription = {
  name: 'Checklist',
  idProp: 'GUID',
  idPropType: DataType.TGUID,
  modifiedProp: 'ModifiedAt',
  summaryProp: 'Name',
  addressGroups: {},
  lookupFields: { ObjectGUID: { entity: 'Object', lookupProp: 'GUID' } },
  names: ['GUID', 'ObjectGUID', 'Name', 'Pressure', 'LastCheck', 'ModifiedAt'],
  maxLengths: [-1, -1, 80, -1, -1, -1],
  types: [
    DataType.TGUID,
    DataType.TGUID,
    DataType.TString,
    DataType.TFloat,
    DataType.TDate,
    DataType.TDateTime,
  ],
};

export const checklists = (lastCheck: string): readonly EntityRecord[] => [
  {
    GUID: '5a0c3f0e-0004-4c1d-9d0e-000000000001',
    ObjectGUID: circulationPump,
    Name: 'Yearly check',
    Pressure: 2.1,
    LastCheck: lastCheck,
  },
];
