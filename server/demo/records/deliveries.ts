import { EnumTaskMainType } from '../../../src/core/entities/enums/calls/enum-task-main-type';
import { EnumTourStatus } from '../../../src/core/entities/enums/resources/enum-tour-status';
import type { WireRecord } from '../../records/wire-record';
import { type DemoDays, timeOfDay } from '../demo-days';
import { callAt } from './calls';
import { recordList } from './record-list';

const driver = 8;
const tour = 14;
const delivery = 4;
const depot = 90;
const [careHome, swimmingPool, bakery] = [91, 92, 93];

/** The driver "L17" loads at the depot, delivers to two customers and picks boxes up at the third. */
export const deliveryTours = ({ midnight }: DemoDays) =>
  recordList('TourData', [
    {
      Nr: tour,
      EngineerNr: driver,
      Date: midnight(),
      DayTrip: 1,
      Begin: timeOfDay('06:30'),
      End: timeOfDay('14:00'),
      Break1: 10 * 60,
      Break1Minutes: 30,
      Status: EnumTourStatus.tourstatus_fixed,
      Info: 'Ramp 4. Chilled boxes last, next to the door.',
    },
  ]);

export function deliveryCalls(days: DemoDays) {
  const stop = (
    nr: number,
    customer: number,
    place: number,
    arrival: string,
    fields: Partial<WireRecord<'Task'>>,
  ) => ({
    ...callAt(nr, customer, days),
    TaskType: delivery,
    TourNr: tour,
    TourEngineerNr: driver,
    TourSequence: place,
    TourDate: days.midnight(),
    TourArrival: days.at(arrival),
    PlanArrival: days.at(arrival),
    DayTripNr: 1,
    UserField2: `${place}`,
    ...fields,
  });
  return recordList('Task', [
    stop(depot, 0, 1, '06:45', {
      Id: 'D-90',
      Name: 'Depot Lindhofen',
      Street: 'Werkstraße 4',
      PostalCode: '38999',
      City: 'Lindhofen',
      GeoX: 1052300,
      GeoY: 5226100,
      DepotStop: true,
    }),
    stop(careHome, 8, 2, '08:10', { DepotTaskNr: depot }),
    stop(swimmingPool, 2, 3, '09:20', { DepotTaskNr: depot, Info: 'Kiosk, entrance at the back.' }),
    stop(bakery, 7, 4, '11:00', { MainType: EnumTaskMainType.task_main_type_a_b_call }),
  ]);
}

export const articleTypes = recordList('ArticleType', [
  { NR: 1, ID: 'DAIRY', Name: 'Dairy' },
  { NR: 2, ID: 'BEVERAGES', Name: 'Beverages' },
  { NR: 3, ID: 'BREAD', Name: 'Bread' },
  { NR: 4, ID: 'NEW', Name: '' },
  { NR: 5, ID: 'EMPTIES', Name: 'Empties', CanBeReturned: true },
]);
const [dairy, beverages, bread, unnamed, empties] = articleTypes.map(({ NR }) => NR);

export const purchases = recordList('Purchase', [
  { NR: 1, TaskNr: careHome, OrderNumber: '50211-7', Text: 'Weekly order, kitchen', USERFIELD1: '1' },
  { NR: 2, TaskNr: swimmingPool, OrderNumber: '50198-3', Text: 'Kiosk supplies', USERFIELD1: '1' },
  { NR: 3, TaskNr: swimmingPool, OrderNumber: '50174-9', Text: 'Cleaning agents', USERFIELD1: '2' },
  { NR: 4, TaskNr: bakery, OrderNumber: '50160-2', Text: 'Empty bread boxes', USERFIELD1: '1' },
]);

export const callsWithPurchases = recordList(
  'Task2Purchase',
  purchases.map(({ NR, TaskNr }) => ({ NR, TaskNr, PurchaseNr: NR })),
);

type Position = Partial<WireRecord<'PurchasePackage'>>;

/** A position with its article: most are delivered as they were ordered. */
const position = (
  purchase: number,
  identCode: string,
  [id, name, type]: readonly [id: string, name: string, type: number],
  [quantity, unit, price, deposit = 0]: readonly [number, string, number, number?],
  fields: Position = {},
) => ({
  article: { ID: id, Name: name, ArticleType_Nr: type },
  package: {
    PurchaseNr: purchase,
    IdentCode: identCode,
    OrderQuantity: quantity,
    OrderedUnit: unit,
    DeliverQuantity: quantity,
    DeliverUnit: unit,
    PricePerDeliverUnit: price,
    DepositPricePerUnit: deposit,
    USERFIELD1: type === dairy ? 'K3 chilled' : 'R1',
    // Whoever has no package in his hands reads here what to type.
    USERFIELD2: `B ${identCode.slice(-6)}`,
    ...fields,
  } satisfies Position,
});

const positions = [
  position(1, 'LH-8836-2301', ['MILK', 'Milk 3.5 %, 1 l', dairy], [12, 'pc', 1.29, 0.15]),
  position(1, 'LH-8836-2295', ['YOGHURT', 'Yoghurt, natural, 500 g', dairy], [8, 'pc', 0.99], {
    OrderQuantity: 10,
    QuantityDifference: 2,
    DifferenceUnit: 'pc',
    USERFIELD4: 'LESS_QUANTITY',
  }),
  position(1, 'LH-8836-2288', ['CHEESE', 'Mountain cheese, whole piece', dairy], [2, 'kg', 14.9]),
  position(1, 'LH-8836-2271', ['BUTTER-U', 'Butter, unsalted, 250 g', dairy], [6, 'pc', 2.19], {
    SubstituteFor_Nr: 5,
  }),
  position(1, 'LH-8841-2271', ['BUTTER-S', 'Butter, salted, 250 g', dairy], [0, 'pc', 2.29], {
    OrderQuantity: 6,
  }),
  position(1, 'LH-8836-2264', ['JUICE', 'Apple juice, cloudy, 6 × 1 l', beverages], [3, 'pc', 1.1]),
  position(1, 'LH-8836-2257', ['WATER', 'Water, still, 12 × 0.7 l', beverages], [4, 'crate', 5.49, 3.3]),
  position(1, 'LH-8836-2240', ['ROLLS', 'Bread and rolls, tray of 40', bread], [2, 'tray', 17.6]),
  position(1, 'LH-8836-2233', ['TEA', 'Herbal tea, 100 bags', unnamed], [1, 'pc', 4.95]),
  position(1, 'LH-8836-2226', ['NAPKINS', 'Paper napkins, 500 pieces', unnamed], [1, 'pc', 6.2]),
  position(1, 'LH-8836-2219', ['CRATE', 'Beverage crate, 12 × 0.7 l', empties], [9, 'pc', 0, 1.5]),
  position(1, 'LH-8836-2202', ['CRATE', 'Beverage crate, 12 × 0.7 l', empties], [2, 'pc', 0, 1.5]),
  position(1, 'LH-8836-2196', ['BOTTLE', 'Glass bottle 0.7 l', empties], [104, 'pc', 0, 0.1]),
  position(1, 'LH-8836-2189', ['KEG', 'Keg 30 l', empties], [1, 'pc', 0, 30]),
  position(2, 'LH-8835-7727', ['ICE', 'Ice cream, 24 pieces', dairy], [2, 'box', 28.8]),
  position(2, 'LH-8835-7710', ['FRIES', 'Chips, deep-frozen, 2.5 kg', unnamed], [4, 'bag', 5.35]),
  position(2, 'LH-8835-7703', ['CUPS', 'Paper cups 0.3 l, 1000 pieces', unnamed], [1, 'box', 39]),
  position(3, 'LH-8835-7697', ['SOAP', 'Neutral cleaner, 10 l', unnamed], [2, 'can', 23.4]),
  position(4, 'LH-8830-0412', ['BREADBOX', 'Bread box, empty', unnamed], [12, 'pc', 0]),
  position(4, 'LH-8830-0429', ['BREADBOX', 'Bread box, empty', unnamed], [8, 'pc', 0]),
];

export const purchaseArticles = recordList(
  'PurchaseArticle',
  positions.map(({ article }, at) => ({ NR: at + 1, ...article })),
);

export const purchasePackages = recordList(
  'PurchasePackage',
  positions.map((entry, at) => ({
    NR: at + 1,
    Article_Nr: at + 1,
    ...entry.package,
  })),
);

/** The last two are for whole orders. */
export const returnReasons = recordList('OrderReturnsReason', [
  { NR: 1, ID: 'DAMAGED', Name: 'Damaged', LocalizationID: 'return.damaged', VisualisationGroup: 'article' },
  { NR: 2, ID: 'DATE', Name: 'Best-before date too short', VisualisationGroup: 'article' },
  { NR: 3, ID: 'WRONG', Name: 'Wrong article delivered', VisualisationGroup: 'article' },
  { NR: 4, ID: 'NOBODY', Name: 'Nobody there to accept the chilled goods', VisualisationGroup: 'order' },
  { NR: 5, ID: 'TWICE', Name: 'Ordered twice', VisualisationGroup: 'order' },
]);
