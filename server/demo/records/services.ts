import { EnumServiceReportingType } from '../../../src/core/entities/enums/calls/enum-service-reporting-type';
import type { WireRecord } from '../../records/wire-record';
import { recordList } from './record-list';

const [water, pumps, smallParts] = [1, 2, 3];

const {
  enumservicereportingtype_quantity: quantity,
  enumservicereportingtype_fix_duration: duration,
  enumservicereportingtype_start_duration: startAndDuration,
  enumservicereportingtype_time_recording: timeRecording,
} = EnumServiceReportingType;

export const serviceGroups = recordList('SCServiceGroup', [
  { NR: water, Id: 'WATER', Name: 'Water' },
  { NR: pumps, Id: 'PUMPS', Name: 'Pumps' },
  { NR: smallParts, Id: 'SMALL', Name: 'Small parts and travel' },
]);

/** Minutes are those that the service usually takes. */
function service(
  [NR, Id, Name]: readonly [number, string, string],
  ServiceGroup_Nr: number,
  ReportDurationConfig: EnumServiceReportingType,
  Duration: number,
  more: Partial<WireRecord<'SCService'>> = {},
): Partial<WireRecord<'SCService'>> {
  return { NR, Id, Name, ServiceGroup_Nr, ReportDurationConfig, Duration, IsActive: true, ...more };
}

export const services = recordList('SCService', [
  service([1, 'L-1', 'Change filter'], water, quantity, 15, { LocalizationID: 'service.filter' }),
  service([2, 'L-2', 'Take water sample'], water, duration, 10, { LocalizationID: 'service.sample' }),
  service([3, 'L-7', 'Adjust chlorine dosing'], water, duration, 15),
  service([4, 'L-9', 'Check overflow valve'], water, duration, 10),
  service([5, 'L-5', 'Rinse sand filter'], water, startAndDuration, 40, {
    Name2: 'Backwash, both directions',
    BillText: 'Sand filter rinsed until the water ran clear.',
  }),
  service([6, 'P-01', 'Fault finding, pool pump'], pumps, timeRecording, 30, {
    BillText: 'Fault traced and noted in the machine book. Charged by the minute.',
  }),
  service([7, 'P-14', 'Replace shaft seal'], pumps, startAndDuration, 35),
  service([8, 'P-16', 'Replace pump motor up to 5 kW'], pumps, startAndDuration, 120),
  service([9, 'P-20', 'Trial run under load'], pumps, timeRecording, 20),
  service([10, 'K-1', 'Screws, seals and grease'], smallParts, quantity, 0),
  service([11, 'K-2', 'Travel, zone 2'], smallParts, quantity, 0),
  service([12, 'A-3', 'Dispose of refrigerant'], 0, quantity, 20),
  service([13, 'P-02', 'Repair of belt drives'], pumps, quantity, 60, { IsActive: false }),
]);

export const bookedServices = recordList('SCService2Call', [
  { NR: 1, TaskNr: 17, ServiceNr: 1, PlannedAmount: 2 },
  { NR: 2, TaskNr: 17, ServiceNr: 2, PlannedAmount: 1 },
  { NR: 3, TaskNr: 17, ServiceNr: 6, PlannedAmount: 1 },
  { NR: 4, TaskNr: 17, ServiceNr: 7, PlannedAmount: 1 },
]);
