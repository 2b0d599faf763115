/*
 * Turns time stamps of a working day into changes of a tour: start and end of work, and three
 * kinds of break. The stamp's type picks the break's number, and this number picks the tour's
 * fields. Status bits are added or cleared one at a time, so the others survive. A break's
 * beginning is stored as a minute of the day, from which its end works out the length.
 */
import { EnumTaskStatus } from '../../src/core/entities/enums/calls/enum-task-status';
import { EnumTourStatus } from '../../src/core/entities/enums/resources/enum-tour-status';
import { MobileSendTimeStampType } from '../../src/sync/messages/working-time/mobile-send-time-stamp';
import { WebServiceResultCode } from '../../src/sync/messages/web-service-result-code';
import type { WireRecord } from '../records/wire-record';
import { findTour } from './tours';
import { done, type WebService } from './web-service';

type Tour = WireRecord<'TourData'>;
type BreakNumber = 1 | 2 | 3;

/**
 * Must number the breaks just as breakEnds does, since an end finds its beginning by the number
 * alone.
 */
const breakBegins: Partial<Record<MobileSendTimeStampType, BreakNumber>> = {
  [MobileSendTimeStampType.PausenBeginn]: 1,
  [MobileSendTimeStampType.AllgAbwesenheitBeginn]: 2,
  [MobileSendTimeStampType.StauBeginn]: 3,
};
const breakEnds: Partial<Record<MobileSendTimeStampType, BreakNumber>> = {
  [MobileSendTimeStampType.PausenEnde]: 1,
  [MobileSendTimeStampType.AllgAbwesenheitEnde]: 2,
  [MobileSendTimeStampType.StauEnde]: 3,
};

export const sendTimeStamp: WebService<'MobileSendTimeStamp'> = (message, { user, world: { records } }) => {
  // A tour number in the message wins; without one the sender's first tour on the given day is
  // taken.
  const tour = message.TourNr
    ? records.find('TourData', message.TourNr)
    : findTour(records, user.engineerNr, new Date(message.TourDate ?? 0));
  if (!tour) return WebServiceResultCode.KeineTourverfuegbar;
  const type = message.Type as MobileSendTimeStampType;
  // Refuses only a second beginning of the same break; two different breaks may run at once. For
  // other types the number is undefined and the check passes.
  if (isRunning(tour, breakBegins[type])) return WebServiceResultCode.PauseStatusBereitsGemeldet;
  records.change('TourData', tour.Nr, timeStampChanges(tour, type, new Date(message.TimeStamp ?? 0)));
  return done;
};

function timeStampChanges(tour: Tour, type: MobileSendTimeStampType, time: Date): Partial<Tour> {
  const status = tour.Status ?? 0;
  // Local time of the server: 10:30 is 630.
  const minute = time.getHours() * 60 + time.getMinutes();
  const begins = breakBegins[type];
  const ends = breakEnds[type];
  if (type === MobileSendTimeStampType.ArbeitsBeginn)
    return { Status: status | EnumTourStatus.tourstatus_workstart };
  if (type === MobileSendTimeStampType.ArbeitsEnde)
    return { Status: status | EnumTourStatus.tourstatus_workend };
  // Break 1 keeps its beginning in Break1Start as well, and its end reads it from there; the other
  // two read it from their Break field.
  if (begins)
    return {
      Status: status | EnumTourStatus.tourstatus_paused,
      [`Break${begins}`]: minute,
      [`Break${begins}Status`]: EnumTaskStatus.task_status_05_arrival,
      ...(begins === 1 && { Break1Start: minute }),
    };
  if (ends)
    return {
      Status: status & ~EnumTourStatus.tourstatus_paused,
      [`Break${ends}Minutes`]: minutesSince(ends === 1 ? tour.Break1Start : tour[`Break${ends}`], minute),
      [`Break${ends}Status`]: EnumTaskStatus.task_status_06_done,
    };
  // A type without a case changes nothing and is still answered with "done".
  return {};
}

function isRunning(tour: Tour, number: BreakNumber | undefined): boolean {
  return number !== undefined && tour[`Break${number}Status`] === EnumTaskStatus.task_status_05_arrival;
}

/** Both are minutes of a day: a break may go over midnight. */
function minutesSince(begin: number | null | undefined, minute: number): number {
  const wholeDay = 24 * 60;
  // From 23:50 to 00:10 is 10 - 1430 + 1440 = 20 minutes. Within one day the added 1440 falls out
  // again through the remainder.
  return (minute - (begin ?? 0) + wholeDay) % wholeDay;
}
