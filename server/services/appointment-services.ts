import { addDays, addHours, set } from 'date-fns';
import { toLocalIsoSeconds } from '../../src/core/dates/iso-texts';
import type { WebService } from './web-service';

/** The first visit of a day keeps a time window, the second one doesn't. */
const visits = [
  { hours: 8, minutes: 30, isWithin: 2, info: 'Between 08:00 and 10:00, first call of the day' },
  { hours: 14, minutes: 10, isWithin: 0, info: 'After Stadtbücherei Lindhofen' },
];

/** Two visits on each of the first two days asked for, as far as they lie in the time asked for. */
export const proposeAppointments: WebService<'Call'> = ({ TimeFrom, TimeTo, FixedFieldManagerID }) => {
  const [from, to] = [new Date(TimeFrom as string), new Date(TimeTo as string)];
  const proposals = [0, 1].flatMap((day) =>
    visits.map(({ isWithin, info, ...time }) => {
      const start = set(addDays(from, day), { ...time, seconds: 0, milliseconds: 0 });
      const window = isWithin
        ? {
            TimeslotStart: toLocalIsoSeconds(set(start, { minutes: 0 })),
            TimeslotEnd: toLocalIsoSeconds(addHours(set(start, { minutes: 0 }), isWithin)),
          }
        : {};
      const texts = { FMExtID: FixedFieldManagerID, Info: info };
      return { start, appointment: { ...texts, ...window, ...dateAndTime(start) } };
    }),
  );
  const Appointment = proposals
    .filter(({ start }) => start >= from && start <= to && start > new Date())
    .map(({ appointment }) => appointment);
  return Appointment.length
    ? { Appointments: { Appointment } }
    : { CallResult: 1, InfoText: 'Nobody is free in this time' };
};

function dateAndTime(start: Date) {
  const midnight = set(start, { hours: 0, minutes: 0 });
  return { Date: toLocalIsoSeconds(midnight), Time: toLocalIsoSeconds(start) };
}

export const confirmAppointment: WebService<'CallConfirm'> = (message, { world: { records }, user }) => {
  const { CallID, Date: time, TimeslotStart, TimeslotEnd } = message;
  const appointment = {
    DateFrom: time as string,
    DateTo: time as string,
    ...(TimeslotStart && TimeslotEnd
      ? { TimeFrame1Start: TimeslotStart as string, TimeFrame1End: TimeslotEnd as string }
      : {}),
  };
  return records.change('Task', CallID ?? 0, appointment)
    ? { Result: 0, Info: '', Arrival: time, EngineerTag: user.id }
    : { Result: 1, Info: 'The server does not know this call' };
};
