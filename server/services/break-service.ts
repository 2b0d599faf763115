import { EnumTaskStatus } from '../../src/core/entities/enums/calls/enum-task-status';
import { toLocalIsoSeconds } from '../../src/core/dates/iso-texts';
import { BreakFunctionCode } from '../../src/sync/messages/working-time/break';
import { WebServiceResultCode } from '../../src/sync/messages/web-service-result-code';
import type { RecordStore } from '../records/record-store';
import type { WireRecord } from '../records/wire-record';
import type { Message } from '../messages/read-message';
import { findTour } from './tours';
import { done, type WebService } from './web-service';

const stateAfter: Partial<Record<BreakFunctionCode, EnumTaskStatus>> = {
  [BreakFunctionCode.ReportStart]: EnumTaskStatus.task_status_05_arrival,
  [BreakFunctionCode.ReportEnd]: EnumTaskStatus.task_status_06_done,
  [BreakFunctionCode.ReportEndWithData]: EnumTaskStatus.task_status_06_done,
};

/** Short absences: planned here or entered on the device, which then learns their number. */
export const shortAbsence: WebService<'Break'> = (message, { user, world: { records } }) => {
  const code = message.FunctionCode as BreakFunctionCode;
  if (code === BreakFunctionCode.Create) return { Nr: create(message, user.engineerNr, records) };
  if (!records.find('Interruption', message.Nr)) return WebServiceResultCode.AuftragNichtGefunden;
  const NR = message.Nr ?? 0;
  if (code === BreakFunctionCode.Delete) records.remove('Interruption', NR);
  else
    records.change('Interruption', NR, {
      ...enteredFields(message),
      ...(code === BreakFunctionCode.Update && plannedFields(message)),
      ...(code in stateAfter && { State: stateAfter[code] }),
    });
  return { ...done, Nr: NR };
};

/** The device names a new absence by an id of its own, so that a second message does not make a second one. */
function create(message: Message<'Break'>, engineerNr: number, records: RecordStore): number {
  const known = records.all('Interruption').find(({ ID }) => ID && ID === message.ID);
  if (known) return known.NR;
  const begin = new Date(message.Begin ?? 0);
  const tour = findTour(records, engineerNr, begin);
  const NR = records.nextNumber('Interruption');
  records.put('Interruption', {
    ...enteredFields(message),
    NR,
    ID: message.ID,
    EngineerNr: engineerNr,
    ...plannedFields(message),
    State: EnumTaskStatus.task_status_confirmed,
    TourId: tour?.Nr ?? 0,
    tagestour: tour?.DayTrip ?? 0,
    reihenfolge: tour ? placeInTour(tour.Nr, begin, records) : 0,
  });
  return NR;
}

/** Where the absence stands in the plan. */
function plannedFields({ Begin }: Message<'Break'>): Partial<WireRecord<'Interruption'>> {
  const begin = new Date(Begin ?? 0);
  const midnight = new Date(begin.getFullYear(), begin.getMonth(), begin.getDate());
  return { Date: toLocalIsoSeconds(midnight), Arrival: Begin as string };
}

function enteredFields(message: Message<'Break'>): Partial<WireRecord<'Interruption'>> {
  return {
    ...(message.Begin != null && { Start: message.Begin as string }),
    ...(message.Duration != null && { Duration: message.Duration }),
    ...(message.Text != null && { Text: message.Text }),
    ...(message.Type != null && { InterruptionTypeNr: message.Type }),
  };
}

/** An absence takes the number of the call that follows it; the list shows it in front of that call. */
function placeInTour(tourNr: number, begin: Date, records: RecordStore): number {
  const calls = records.all('Task').filter(({ TourNr }) => TourNr === tourNr);
  const later = calls.filter(({ TourArrival }) => new Date(TourArrival ?? 0) > begin);
  const places = (list: typeof calls) => list.map(({ TourSequence }) => TourSequence ?? 0);
  return later.length ? Math.min(...places(later)) : Math.max(0, ...places(calls)) + 1;
}
