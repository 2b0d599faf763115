/*
 * Checks which day a call or an interruption belongs to, also where the office's midnight is an
 * hour off the local one. Such a moment has to be read as the day it means, not as the local day
 * it falls on.
 */
import { addHours } from 'date-fns';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { beginOfInterruption } from './begin-of-interruption';
import { getTaskDate, isContainerChildDue } from './calls-and-tours';

const day = (date: number) => new Date(2024, 4, date);

describe('the day of a call', () => {
  // A carrier number of 0 means not carried, and a date at the epoch counts as unset, which leaves
  // the tour's day.
  it.each([
    [{ CarrierTaskNr: 3, PreContainerDate: day(1), TourDate: day(2) }, day(1)],
    [{ CarrierTaskNr: 0, PreContainerDate: day(1), TourDate: day(2) }, day(2)],
    [{ TourDate: new Date(0) }, day(3)],
  ])('is its own before that of the tour', (task, expected) => {
    expect(getTaskDate({ Nr: 1, ...task }, { Nr: 1, Date: day(3) })).toEqual(expected);
  });
});

it.each([
  ['east', 1],
  ['west', -1],
])('means the office’s days one hour further %s, too', (_, hours) => {
  // With -1 this is 23:00 on the evening before.
  const midnight = (date: number) => addHours(day(date), hours);
  expect(getTaskDate({ Nr: 1, CarrierTaskNr: 3, PreContainerDate: midnight(2) })).toEqual(day(2));

  const carried = {
    Nr: 1,
    DateFrom: midnight(2),
    PreContainerStatus: EnumTaskStatus.task_status_confirmed,
  };
  expect([day(1), day(2)].map((date) => isContainerChildDue(carried, date))).toEqual([false, true]);

  // Start gives only the time of day: 10:00 on the 1st becomes 10:00 on the 2nd.
  const begin = (Start?: Date) => beginOfInterruption({ NR: 1, Date: midnight(2), Start }, null);
  expect([begin(), begin(addHours(day(1), 10))]).toEqual([day(2), addHours(day(2), 10)]);
});
