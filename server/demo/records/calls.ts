import { EnumTaskElevatorForUse } from '../../../src/core/entities/enums/calls/enum-task-elevator-for-use';
import { EnumTaskPriority } from '../../../src/core/entities/enums/calls/enum-task-priority';
import { EnumTaskRelationType } from '../../../src/core/entities/enums/calls/enum-task-relation-type';
import { EnumTaskStatus } from '../../../src/core/entities/enums/calls/enum-task-status';
import type { WireRecord } from '../../records/wire-record';
import { type DemoDays, timeOfDay } from '../demo-days';
import { earlierCalls } from './call-history';
import { customers } from './customers';
import { recordList } from './record-list';

type CallFields = Partial<WireRecord<'Task'>>;

/** The symbols on the plates belong to the numbers: 1 has tools. */
const service = 1;
const delivery = 4;

const {
  task_status_confirmed,
  task_status_fixed,
  task_status_04_approach,
  task_status_05_arrival,
  task_status_06_done,
} = EnumTaskStatus;

export function calls(days: DemoDays) {
  const planned = (
    nr: number,
    customer: number,
    [tour, engineer, place]: readonly [tour: number, engineer: number, place: number],
    [arrival, day = 0]: readonly [arrival: string, day?: number],
    fields: CallFields,
  ): CallFields => ({
    ...callAt(nr, customer, days),
    TourNr: tour,
    TourEngineerNr: engineer,
    TourSequence: place,
    TourDate: days.midnight(day),
    TourArrival: days.at(arrival, day),
    PlanArrival: days.at(arrival, day),
    DayTripNr: 1,
    ...fields,
  });

  return recordList('Task', [
    planned(20, 1, [7, 5, 1], ['08:00'], {
      Status: task_status_06_done,
      Comment: 'Filter changed, next one due in autumn.',
      TourApproachInMeters: 1200,
      TourApproachMin: 4,
    }),
    planned(17, 2, [7, 5, 2], ['10:30'], {
      Duration: 45,
      PlanDuration: 45,
      Info: 'Plant room in the basement, key at the ticket desk. Pump 2 is loud.',
      EquipmentNr: 'WP-7 0148 22B',
      EquipmentName: 'Circulation pump 2',
      ObjectNr: 12,
      FloorNumber: -1,
      ElevatorForUse: EnumTaskElevatorForUse.enumtaskelevatorforuse_yes,
      TourApproachInMeters: 3100,
      TourApproachMin: 7,
      PaymentTotalAmount: 129.9,
    }),
    planned(18, 3, [7, 5, 3], ['13:05'], {
      Status: task_status_fixed,
      TaskType: 0,
      Info: 'Report at the gate. The yard must stay clear.',
      TourApproachInMeters: 8400,
      TourApproachMin: 14,
    }),
    planned(21, 4, [7, 5, 4], ['15:40'], {
      Priority: EnumTaskPriority.task_priority_high,
      Duration: null,
      RelationType: EnumTaskRelationType.task_relation_type_in_same_tour_after,
      RelationNr: 18,
      Info: 'Level sensor in tank 1 fails now and then.',
      ReportTemplateNo: 3,
      TourApproachInMeters: 21000,
      TourApproachMin: 26,
    }),
    planned(23, 5, [8, 5, 1], ['08:15', 1], {
      TaskType: delivery,
      Info: 'Two parcels, no name at the door.',
    }),
    planned(24, 6, [8, 5, 2], ['10:00', 1], { Info: 'Lessons until 13:00, boiler room only.' }),
    planned(31, 6, [6, 5, 1], ['08:05', -1], { Status: task_status_06_done }),
    planned(32, 4, [6, 5, 2], ['09:55', -1], { Status: task_status_06_done }),
    planned(33, 2, [12, 5, 1], ['18:35', -1], { Status: task_status_06_done }),
    planned(34, 7, [13, 5, 1], ['08:30', -4], { Status: task_status_06_done }),
    planned(35, 1, [13, 5, 2], ['13:00', -4], { Status: task_status_06_done }),
    planned(19, 8, [10, 6, 1], ['09:00'], { Status: task_status_05_arrival }),
    planned(25, 7, [10, 6, 2], ['11:15'], { Info: 'Oven 3 stays cold.' }),
    planned(26, 6, [11, 7, 1], ['09:30'], { Status: task_status_04_approach }),
    {
      ...callAt(27, 7, days),
      Priority: EnumTaskPriority.task_priority_high,
      Info: 'Both ovens are cold.',
      DistanceToLastKnownEngineerPos: 3200,
    },
    { ...callAt(28, 1, days), DistanceToLastKnownEngineerPos: 800 },
    { ...callAt(29, 8, days), DistanceToLastKnownEngineerPos: 1500 },
    ...earlierCalls(days, (nr, customer) => callAt(nr, customer, days)),
  ]);
}

export function callAt(nr: number, customerNr: number, { midnight, at }: DemoDays): CallFields {
  const customer = customers.find(({ Nr }) => Nr === customerNr);
  return {
    Nr: nr,
    Id: `C-${nr}`,
    Status: task_status_confirmed,
    TaskType: service,
    Priority: EnumTaskPriority.task_priority_default,
    CustomerNr: customerNr,
    CustomerId: customer?.ID,
    Name: customer?.Name,
    Street: customer?.Street,
    PostalCode: customer?.PostalCode,
    City: customer?.City,
    Country: customer?.Country,
    Phone: customer?.Phone,
    Mail: customer?.Mail,
    OpeningTimes: customer?.BusinessHours,
    GeoX: customer?.X,
    GeoY: customer?.Y,
    EntryDate: at('09:20', -4),
    DateFrom: midnight(-2),
    DateTo: midnight(5),
    TimeFrame1Start: timeOfDay('08:00'),
    TimeFrame1End: timeOfDay('17:00'),
    Duration: 30,
    PlanDuration: 30,
    FloorNumber: null,
  };
}

export const callTypes = recordList('TaskType', [
  {
    Nr: service,
    ID: 'SERVICE',
    Name: 'Maintenance and repair',
    LocalizationID: 'call.service',
    ColorSched: 0x9c4c0a,
  },
  {
    Nr: 2,
    ID: 'INSPECT',
    Name: 'Inspection',
    LocalizationID: 'call.inspection',
    ColorSched: 0x5e6000,
  },
  { Nr: delivery, ID: 'DELIV', Name: 'Delivery', LocalizationID: 'call.delivery', ColorSched: 0x5e6000 },
]);
