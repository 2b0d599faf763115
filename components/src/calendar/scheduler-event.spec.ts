import { type SchedulerEvent, entryUnderLine, isOutOfSync } from './scheduler-event';

const at = (hours: number, minutes = 0) => new Date(2025, 6, 2, hours, minutes);

it.each([
  ['no period', undefined, false],
  ['a record that is no period', {}, false],
  ['a period that nobody knows', { startDate: undefined, endDate: undefined }, true],
  ['a period of this day alone', { startDate: at(0), endDate: at(0) }, false],
  ['a period from later in the day on', { startDate: at(6), endDate: at(20) }, true],
])('marks a day outside of the loaded ones: %s', (_, period, isOutside) => {
  expect(isOutOfSync(at(0), period)).toBe(isOutside);
});

it('leaves the words of the entry free that lies on top at the present time', () => {
  const entry = (id: string, start: Date, duration: number): SchedulerEvent => ({ id, start, duration });
  const call = entry('call', at(10), 120);
  const pause = entry('break', at(11), 30);
  expect(entryUnderLine([call, pause], at(11, 10))).toBe(pause);
  expect(entryUnderLine([call, pause], at(10, 10))).toBeUndefined();
  expect(entryUnderLine([call], at(12))).toBeUndefined();
});
