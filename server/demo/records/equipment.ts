import { DataType } from '../../../src/core/entities/data-type';
import type { EntityRecord, EntityTypeDescription } from '../../../src/core/entities/entity-slice';
import { EnumObjectHistoryType } from '../../../src/core/entities/enums/customers/enum-object-history-type';
import type { DemoDays } from '../demo-days';
import { recordList } from './record-list';

const plant = '5a0c3f0e-0001-4c1d-9d0e-000000000001';
const pump = '5a0c3f0e-0001-4c1d-9d0e-000000000002';

export const objectTypes = recordList('ObjectType', [
  { GUID: plant, Name: 'Plant', ExtID: 'PLANT', LocalizationID: 'object.plant' },
  { GUID: pump, Name: 'Pump', ExtID: 'PUMP', LocalizationID: 'object.pump', EntityName: 'Checklist' },
]);

export const objectTypeParents = recordList('ObjectTypeParents', [
  { GUID: '5a0c3f0e-0003-4c1d-9d0e-000000000001', ParentType: plant, ChildType: pump },
]);

const guidOf = (nr: number) => `5a0c3f0e-0002-4c1d-9d0e-0000000000${nr}`;
const partOf = (parent: number) => ({ ParentGUID: guidOf(parent) });

/** The swimming pool has much to look after; the bakery has an oven. */
export const objects = recordList(
  'Object',
  [
    { Nr: 10, Id: 'Pool water plant PW-1', Name: 'Pool water plant', ObjectTypeGUID: plant },
    { Nr: 11, Id: 'Circulation pump UP-1', Name: 'Circulation pump 1', ObjectTypeGUID: pump, ...partOf(10) },
    {
      Nr: 12,
      Id: 'Circulation pump UP-2',
      Name: 'Circulation pump 2',
      ObjectTypeGUID: pump,
      ...partOf(10),
      InfoFieldService:
        'Shaft seal replaced in June. Suction side valve turns hard: open it slowly, a quarter turn at a time.',
    },
    { Nr: 13, Id: 'Motor 5.5 kW', Name: 'Motor', ...partOf(12) },
    { Nr: 14, Id: 'Frequency converter FC-2', Name: 'Frequency converter', ...partOf(12) },
    { Nr: 15, Id: 'Chlorine dosing CD-1', Name: 'Chlorine dosing', ...partOf(10) },
    { Nr: 16, Id: 'Ventilation pool hall VE-1', Name: 'Ventilation', ObjectTypeGUID: plant },
    { Nr: 17, Id: 'Heat exchanger HX-1', Name: 'Heat exchanger', ...partOf(16) },
    { Nr: 18, Id: 'Lift to the plant room', Name: 'Lift' },
    { Nr: 19, Id: 'Oven 3', Name: 'Oven', CustomerNr: 7 },
  ].map((object) => ({ CustomerNr: 2, GUID: guidOf(object.Nr), ...object })),
);

const { object_history_type_visit_id: visit, object_history_type_phone_id: call } = EnumObjectHistoryType;
const { object_history_type_taskreport_id: report, object_history_type_materialconsumption_id: material } =
  EnumObjectHistoryType;

export const objectHistory = ({ at }: DemoDays) =>
  recordList(
    'ObjectHistory',
    [
      { Date: at('16:22', -177), Type: call, Name: 'Annegret Wiesenthal', Info: 'Water below the pump.' },
      { Date: at('09:40', -90), Type: visit, TaskNr: 102, Name: 'Bela Nagy', Info: 'Yearly check.' },
      { Date: at('13:10', -43), Type: material, TaskNr: 17, Name: 'Shaft seal 28 mm' },
      {
        Date: at('14:05', -43),
        Type: report,
        TaskNr: 17,
        Name: 'Ada Krüger',
        Info: 'Shaft seal replaced, trial run 20 min without leak.',
      },
    ].map((entry, place) => ({ Nr: place + 1, ObjectNr: 12, ...entry })),
  );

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
    ObjectGUID: guidOf(12),
    Name: 'Yearly check',
    Pressure: 2.1,
    LastCheck: lastCheck,
  },
];
