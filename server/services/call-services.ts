/*
 * Changes calls and the services booked on them, straight in the record store of the sender's
 * world. Setting a state is the strictest: it runs through its refusals first, may pull a free
 * call into the sender's tour of today, and writes once at the end. The other services check less:
 * they rely on whether the store's change succeeds, or reuse a booking that they find. Nothing is
 * kept between two messages, so the order of messages counts only through the records.
 */
import { EnumTaskStatus } from '../../src/core/entities/enums/calls/enum-task-status';
import { WebServiceResultCode } from '../../src/sync/messages/web-service-result-code';
import type { RecordStore } from '../records/record-store';
import type { WireRecord } from '../records/wire-record';
import { findTour } from './tours';
import { done, type WebService } from './web-service';

/** No status of the call but a report of the time that it still needs. */
const remainingTime = 12;

export const setCallState: WebService<'MobileSetCallState'> = (message, { user, world: { records } }) => {
  const call = records.find('Task', message.CallNr);
  // The refusals return before anything is written, so a refused message leaves the call as it
  // was.
  if (!call) return WebServiceResultCode.AuftragNichtGefunden;
  const isOpenToAll = !call.TourEngineerNr;
  if (!isOpenToAll && call.TourEngineerNr !== user.engineerNr)
    return WebServiceResultCode.RueckmeldungAuftragNichtOderBeiAnderenMitarbeiterVerplant;
  // Only an explicit false asks for this check; a message without the field may take a free call
  // although another one is under way.
  const isFromPool = isOpenToAll && message.AllowRescheduling === false;
  if (isFromPool && isUnderWay(user.engineerNr, records))
    return WebServiceResultCode.RueckmeldungAuftragFalscheReihenfolge;
  // The empty object stands for a call that already has its engineer: it is truthy, so it passes
  // the next check, and spread into the change it alters nothing. Only undefined means that there
  // is no tour.
  const place = isOpenToAll ? placeInTodaysTour(user.engineerNr, records) : {};
  if (!place) return WebServiceResultCode.KeineTourverfuegbar;
  // Comes after the checks, so a report of remaining time can still be refused, but before the
  // change: 12 must not end up as the call's status, nor does the report take a call out of the
  // pool.
  if (message.State === remainingTime) return done;

  const hasArrived = message.State === EnumTaskStatus.task_status_05_arrival;
  records.change('Task', call.Nr, {
    ...place,
    Status: message.State,
    ...(hasArrived && { TourArrival: message.Timestamp as string }),
  });
  return done;
};

/** Who is at work on one call can't begin another. */
function isUnderWay(engineerNr: number, records: RecordStore): boolean {
  const { task_status_04_approach, task_status_05_arrival } = EnumTaskStatus;
  return records
    .all('Task')
    .some(
      ({ TourEngineerNr, Status }) =>
        TourEngineerNr === engineerNr &&
        (Status === task_status_04_approach || Status === task_status_05_arrival),
    );
}

/** A call of the pool becomes the last one of the day of the engineer who takes it. */
function placeInTodaysTour(
  engineerNr: number,
  records: RecordStore,
): Partial<WireRecord<'Task'>> | undefined {
  const tour = findTour(records, engineerNr, new Date());
  if (!tour) return undefined;
  // Sequence numbers 1, 2 and 5 give the new call 6. The 0 in Math.max makes an empty tour start
  // at 1; without it the result would be -Infinity.
  const calls = records.all('Task').filter(({ TourNr }) => TourNr === tour.Nr);
  return {
    TourNr: tour.Nr,
    TourDate: tour.Date,
    TourEngineerNr: engineerNr,
    TourSequence: Math.max(0, ...calls.map(({ TourSequence }) => TourSequence ?? 0)) + 1,
  };
}

/** Field of the message to field of the call. */
const updatedFields = {
  DurationInMinutes: 'PlanDuration',
  TimeFrame1FromDate: 'TimeFrame1Start',
  TimeFrame1ToDate: 'TimeFrame1End',
  AppointmentFromDate: 'DateFrom',
  AppointmentToDate: 'DateTo',
  Comment: 'Comment',
  Info: 'Info',
  CustomerPhone: 'Phone',
  CustomerMail: 'Mail',
} as const;

export const updateCall: WebService<'MobileUpdateCall'> = ({ Id, ...sent }, { world: { records } }) => {
  // Only fields that the message really has are carried over, so a missing Comment leaves the old
  // one, whereas a Comment sent as null replaces it.
  const changes = Object.entries(updatedFields)
    .filter(([name]) => Object.hasOwn(sent, name))
    .map(([name, field]) => [field, (sent as Record<string, unknown>)[name]]);
  return records.change('Task', Id ?? 0, Object.fromEntries(changes))
    ? { Result: 0, Info: '' }
    : { Result: 1, Info: 'The server does not know this call.' };
};

/** The same service on the same call changes the booking that is there. */
export const registerService: WebService<'MobileRegisterService'> = (message, { world: { records } }) => {
  const booked = records
    .all('SCService2Call')
    .find(({ TaskNr, ServiceNr }) => TaskNr === message.CallNr && ServiceNr === message.ServiceNr);
  // A repeated booking keeps its number and its PlannedAmount: amount 2 and later 5 leave 2
  // planned and 5 actual.
  const NR = booked?.NR ?? records.nextNumber('SCService2Call');
  records.put('SCService2Call', {
    ...(booked ?? { PlannedAmount: message.Amount }),
    NR,
    TaskNr: message.CallNr,
    ServiceNr: message.ServiceNr,
    ActualAmount: message.Amount,
    DurationSeconds: message.Duration ?? 0,
    Start: (message.Start ?? null) as string | null,
    Stop: (message.End ?? null) as string | null,
  });
  return { BookingNr: NR };
};

export const editObjectAssignment: WebService<'MobileEditObjectAssignment'> = (
  { CallNr, ObjectNr },
  { world: { records } },
) =>
  records.change('Task', CallNr ?? 0, { ObjectNr: Number(ObjectNr) })
    ? done
    : WebServiceResultCode.AuftragNichtGefunden;
