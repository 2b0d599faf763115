import { unsetDate } from '../../../../core/dates/date-tests';
import { plannedDuration } from './planned-durations';

const arrival = new Date(2024, 2, 5, 9);
const end = new Date(2024, 2, 5, 9, 15);
const service = (ReportDurationConfig: number) => ({ NR: 3, Duration: 15, ReportDurationConfig });

it.each([
  ['counted', 0, {}, { DurationSeconds: 900 }],
  ['with a start', 2, {}, { DurationSeconds: 900, Start: arrival, Stop: end }],
  [
    'measured',
    3,
    { Start: new Date(0), DurationSeconds: 0 },
    { DurationSeconds: 900, Start: arrival, Stop: end },
  ],
  ['measured already', 3, { DurationSeconds: 60 }, null],
  ['being measured', 3, { Start: new Date(2024, 2, 5, 10), Stop: new Date(0) }, null],
])('plans the time of a service that is %s', (_, config, times, planned) => {
  const booked = { SCService2Call: { NR: 1, ...times }, SCService: service(config) };
  expect(plannedDuration(booked, { Nr: 17, TourArrival: arrival })).toEqual(planned);
});

it.each([
  ['no times on a call without an arrival', unsetDate, {}],
  [
    'the day of the tour where the office names a mere time',
    new Date(1970, 0, 1, 9),
    { Start: arrival, Stop: end },
  ],
])('plans %s', (_, TourArrival, times) => {
  const booked = { SCService2Call: { NR: 1 }, SCService: service(2) };
  const call = { Nr: 17, TourArrival, TourDate: new Date(2024, 2, 5) };
  expect(plannedDuration(booked, call)).toEqual({ DurationSeconds: 900, ...times });
});
