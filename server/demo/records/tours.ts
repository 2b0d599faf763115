import { EnumTaskStatus } from '../../../src/core/entities/enums/calls/enum-task-status';
import { EnumTourDataAbsence } from '../../../src/core/entities/enums/resources/enum-tour-data-absence';
import { EnumTourStatus } from '../../../src/core/entities/enums/resources/enum-tour-status';
import { type DemoDays, timeOfDay } from '../demo-days';
import { recordList } from './record-list';

const { tourstatus_fixed, tourstatus_workstart, tourstatus_workend } = EnumTourStatus;

const ended = tourstatus_fixed | tourstatus_workstart | tourstatus_workend;

const workday = {
  DayTrip: 1,
  Begin: timeOfDay('07:45'),
  End: timeOfDay('16:45'),
  Break1: 12 * 60,
  Break1Minutes: 30,
  Break1Status: EnumTaskStatus.task_status_confirmed,
  Status: tourstatus_fixed,
};

export const tours = ({ midnight }: DemoDays) =>
  recordList('TourData', [
    {
      ...workday,
      Nr: 6,
      EngineerNr: 5,
      Date: midnight(-1),
      Status: ended,
    },
    {
      ...workday,
      Nr: 12,
      EngineerNr: 5,
      DayTrip: 2,
      Date: midnight(-1),
      Begin: timeOfDay('18:10'),
      End: timeOfDay('20:30'),
      Break1: 0,
      Break1Minutes: 0,
      Status: ended,
    },
    { ...workday, Nr: 13, EngineerNr: 5, Date: midnight(-4), Status: ended },
    { ...workday, Nr: 7, EngineerNr: 5, Date: midnight(), Info: 'The ring road is closed from 15:00.' },
    { ...workday, Nr: 8, EngineerNr: 5, Date: midnight(1) },
    {
      ...workday,
      Nr: 9,
      EngineerNr: 5,
      Date: midnight(3),
      Type: EnumTourDataAbsence.tourdata_absence_05,
      Break1: 0,
      Break1Minutes: 0,
    },
    {
      ...workday,
      Nr: 10,
      EngineerNr: 6,
      Date: midnight(),
      Status: tourstatus_fixed | tourstatus_workstart,
    },
    {
      ...workday,
      Nr: 11,
      EngineerNr: 7,
      Date: midnight(),
      Status: tourstatus_fixed | tourstatus_workstart,
    },
  ]);

export const interruptions = ({ midnight, at }: DemoDays) =>
  recordList('Interruption', [
    {
      NR: 900,
      EngineerNr: 5,
      TourId: 7,
      tagestour: 1,
      reihenfolge: 4,
      Date: midnight(),
      Start: at('14:30'),
      Arrival: at('14:30'),
      End: at('15:15'),
      Duration: 45,
      Color: -1,
      Text: 'Collect spare parts',
      State: EnumTaskStatus.task_status_confirmed,
      InterruptionTypeNr: 7,
    },
    {
      NR: 901,
      EngineerNr: 5,
      TourId: 7,
      tagestour: 1,
      reihenfolge: 5,
      Date: midnight(),
      Start: at('16:00'),
      Arrival: at('16:00'),
      End: at('16:30'),
      Duration: 30,
      Color: -1,
      Text: 'Have the van’s tyres changed',
      State: EnumTaskStatus.task_status_confirmed,
    },
  ]);

export const interruptionTypes = recordList('InterruptionType', [
  { Nr: 7, Id: 'STORE', Name: 'Store', Duration: 45, LocalizationID: 'interruption.store' },
  { Nr: 8, Id: 'DOCTOR', Name: 'Doctor', Duration: 60, LocalizationID: 'interruption.doctor' },
]);

export const absenceTypes = recordList('AbsenceType', [
  { NR: 5, AbsenceShort: 'TR', Color: 0x8f5a2c, LocalizationID: 'absence.training', Priority: 2 },
]);
