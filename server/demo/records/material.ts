import { EnumMaterialOrderStatus } from '../../../src/core/entities/enums/material/enum-material-order-status';
import { EnumMaterialTableType } from '../../../src/core/entities/enums/material/enum-material-table-type';
import type { WireRecord } from '../../records/wire-record';
import type { DemoDays } from '../demo-days';
import { recordList } from './record-list';

const { enummaterialtabletype_engineer: van, enummaterialtabletype_store: store } = EnumMaterialTableType;
const {
  enummaterialorderstatus_partiallycomplete: partly,
  enummaterialorderstatus_complete: complete,
  enummaterialorderstatus_confirmed: confirmed,
} = EnumMaterialOrderStatus;

/** The engineer who is logged in, and a store of the same number. */
const five = 5;

const cable = 501;
const pump = 502;
const hose = 503;
const pipe = 504;

export const materialGroups = recordList('MaterialGroup', [
  { NR: 1, ID: 'PUMP', Name: 'Pumps', LocalizationID: 'material.pumps' },
  { NR: 2, ID: 'PIPE', Name: 'Pipe and insulation', LocalizationID: 'material.pipes' },
  { NR: 3, ID: 'SMALL', Name: 'Consumables', LocalizationID: 'material.small' },
]);

/** More than fit on a few screens. */
const fittings: Partial<WireRecord<'MaterialMaster'>>[] = Array.from({ length: 80 }, (_, at) => ({
  NR: 600 + at,
  ID: `F ${10 + at}`,
  GroupNr: 2,
  Name: `Press fitting ${10 + at} mm, 90°`,
  Unit: 'pc',
}));

export const materials = recordList('MaterialMaster', [
  {
    NR: cable,
    ID: 'M-501',
    GroupNr: 3,
    Name: 'Cable',
    Text: 'Cable drum',
    Unit: 'm',
    MinimumStock: 10,
    Teams: '3,12',
  },
  {
    NR: pump,
    ID: 'P 25-60',
    GroupNr: 1,
    Name: 'Circulation pump 25-60, 180 mm',
    Unit: 'pc',
    MinimumStock: 2,
    HasSerialNumber: true,
    Teams: '12',
  },
  { NR: hose, ID: 'M-503', GroupNr: 3, Name: '', Text: 'Hose, any length', Unit: 'm' },
  { NR: pipe, ID: 'R 22-C', GroupNr: 2, Name: 'Copper pipe 22 mm', Unit: 'm', MinimumStock: 20, Teams: '3' },
  { NR: 505, ID: 'D 118', GroupNr: 1, Name: 'b seal 44 × 32 × 2', Unit: 'pc' },
  { NR: 506, ID: 'D 119', GroupNr: 1, Name: 'B seal 56 × 42 × 2', Unit: 'pc' },
  { NR: 507, ID: 'K 04', Name: 'Leak detection spray 400 ml', Unit: 'can' },
  ...fittings,
]);

/** Pieces with a number of their own. */
export const pieces = recordList(
  'Material',
  ['AB-1001', 'AB-1002', 'AC-2001'].map((SerialID, at) => ({
    NR: at + 1,
    SerialID,
    Text: SerialID,
    MaterialMaster: pump,
  })),
);

export const stores = recordList('MaterialStockLocation', [
  { NR: five, ID: 'S-5', Name: 'Main store', Type: store, TypeNr: five, City: 'Lindhofen' },
  { NR: 7, ID: 'S-7', Name: 'Store at the harbour', Type: store, TypeNr: 7, City: 'Lindhofen' },
]);

export const materialStocks = recordList('MaterialStock', [
  { NR: 1, MaterialMasterNr: cable, Typ: van, TypNr: five, Quantity: 3, MinimumStock: 10 },
  { NR: 2, MaterialMasterNr: cable, Typ: store, TypNr: five, Quantity: 400 },
  { NR: 3, MaterialMasterNr: hose, Typ: van, TypNr: five, Quantity: 1.1 },
  { NR: 4, MaterialMasterNr: pump, Typ: van, TypNr: five, Quantity: 1, MinimumStock: 2 },
  { NR: 5, MaterialMasterNr: 505, Typ: van, TypNr: five, Quantity: 4 },
  { NR: 6, MaterialMasterNr: cable, Typ: van, TypNr: 6, Quantity: 25 },
  ...fittings.slice(0, 20).map(({ NR }, at) => ({
    NR: 100 + at,
    MaterialMasterNr: NR,
    Typ: van,
    TypNr: five,
    Quantity: 12 + at,
  })),
]);

export function materialOrders({ at }: DemoDays) {
  const order = (
    NR: number,
    MaterialMasterNr: number,
    Quantity: number,
    more: Partial<WireRecord<'MaterialOrder'>>,
  ) => ({
    NR,
    ID: String(NR),
    MaterialMasterNr,
    Quantity,
    Remaining: Quantity,
    ToType: van,
    ToNr: five,
    Timestamp: at('16:20', -1),
    ...more,
  });
  return recordList('MaterialOrder', [
    order(50, cable, 1, {}),
    order(51, pump, 2, { Timestamp: at('08:05', -1) }),
    order(52, pipe, 12, { ToType: store, TaskNr: 17, TaskID: 'C-17', Timestamp: at('07:40') }),
    order(53, 600, 40, { Status: partly, Remaining: 20, Timestamp: at('07:45') }),
    order(54, 505, 10, { Status: complete, Remaining: 0, Timestamp: at('07:50') }),
    order(55, 507, 6, { Status: confirmed, Timestamp: at('07:55') }),
  ]);
}

export const materialPostings = recordList('MaterialPosting', [
  { NR: 1, ID: '1', MaterialMaster: 507, Quantity: 1, FromType: van, FromNr: five, ToType: 2, TaskNr: 20 },
]);
