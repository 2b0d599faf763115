import type { TourData } from '../../core/entities/entity-types';
import { questionOfTime } from './question-of-time';

/** Thursday is the 7th. */
const at = (day: number, time = '00:00') => new Date(`2024-03-0${day}T${time}`);
const hours = (begin: string, end: string): TourData => ({
  Nr: 7,
  Begin: new Date(`1970-01-01T${begin}`),
  End: new Date(`1970-01-01T${end}`),
});

const byDay = hours('07:45', '16:45');
const lateShift = hours('14:00', '22:00');
const byNight = hours('22:00', '06:00');

it.each([
  ['at work', at(7), byDay, at(7, '10:15'), at(7, '09:15')],
  ['as the first thing', at(7), byDay, at(7, '07:45'), null],
  ['after a late shift that took longer', at(7), lateShift, at(8, '00:15'), at(7, '23:50')],
  ['at the begin of a night’s work that comes after midnight', at(7), byNight, at(8, '00:10'), null],
  ['after a night’s work', at(7), byNight, at(8, '06:20'), at(8, '04:00')],
  ['for a call that was put off until tomorrow', at(8), byDay, at(7, '10:15'), null],
])('takes the present time %s', (_, day, tour, now, lastReport) => {
  expect(questionOfTime({ day, tour, now, lastReport, isWorkEnd: false })).toBeNull();
});

it.each<[string, Date, TourData, Date, Date | null, [min: Date, max: Date, value: Date]]>([
  [
    'a call that was begun yesterday',
    at(7),
    byDay,
    at(8, '09:30'),
    at(7, '15:00'),
    [at(7, '15:00'), at(8, '09:30'), at(7, '15:00')],
  ],
  [
    'one that was reported today already',
    at(7),
    byDay,
    at(8, '09:30'),
    at(8, '08:00'),
    [at(8, '08:00'), at(8, '09:30'), at(8, '08:00')],
  ],
  ['one of yesterday before any report', at(7), byDay, at(8, '09:30'), null, [at(7), at(8, '09:30'), at(7)]],
  [
    'last night’s work in the evening',
    at(7),
    byNight,
    at(8, '21:50'),
    at(8, '05:00'),
    [at(8, '05:00'), at(8, '21:50'), at(8, '05:00')],
  ],
  [
    'anything after a clock that ran ahead',
    at(7),
    byDay,
    at(7, '10:15'),
    at(8, '09:00'),
    [at(7), at(8, '23:59'), at(7, '10:15')],
  ],
  [
    'a call that was put off, after such a clock',
    at(9),
    byDay,
    at(7, '10:15'),
    at(7, '11:00'),
    [at(7), at(7, '23:59'), at(7, '10:15')],
  ],
])(
  'asks when it was, and proposes the last report where the day is over, for %s',
  (_, day, tour, now, lastReport, [min, max, value]) => {
    const question = questionOfTime({ day, tour, now, lastReport, isWorkEnd: false });
    expect(question).toEqual({ min, max, defaultValue: value, disableCancel: true, showTitle: false });
  },
);

it.each([
  ['the last report of that day', at(7, '16:10'), at(7, '16:10')],
  ['the end of that day without one', null, at(7, '23:59')],
  ['the last report of today, where work went on', at(8, '07:20'), at(8, '07:20')],
])('proposes %s for a forgotten end of work', (_, lastReport, value) => {
  const now = at(8, '07:30');
  const question = questionOfTime({ day: at(7), tour: byDay, now, lastReport, isWorkEnd: true });
  expect(question).toMatchObject({
    min: lastReport ?? at(7),
    max: now,
    defaultValue: value,
    showTitle: true,
  });
});

it('asks for the end of a late shift in the small hours: nobody goes on for half the night', () => {
  const [now, lastReport] = [at(8, '05:50'), at(7, '21:40')];
  const question = questionOfTime({ day: at(7), tour: lateShift, now, lastReport, isWorkEnd: true });
  expect(question).toMatchObject({ max: now, defaultValue: lastReport });
});
