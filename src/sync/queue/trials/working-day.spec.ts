/*
 * Lives through seeded working days under a virtual clock, once for each set of oddities, and
 * fails on the first day that ends with complaints.
 */
import { useRealTime, useVirtualTime } from './virtual-time.fixture';
import { type Oddities, WorkingDay } from './working-day.fixture';

/** OXEL_DAYS=5000 lives through more days, OXEL_FIRST_DAY=123 begins with the one that failed. */
const days = Number(process.env['OXEL_DAYS'] ?? 80);
const firstDay = Number(process.env['OXEL_FIRST_DAY'] ?? 1);

afterEach(useRealTime);

it.each<[string, Oddities]>([
  ['a plain server', {}],
  ['an odd server', { isServerOdd: true }],
  ['a slow phone', { isPhoneSlow: true }],
  ['a server that stumbles over some requests', { isStumbling: true }],
  ['a server that takes all but one record', { isRecordOdd: true }],
  ['a server that never takes one kind of value', { isValueOdd: true }],
])(`brings everything home on ${days} working days with %s`, { timeout: 3_600_000 }, async (_, oddities) => {
  // With OXEL_FIRST_DAY=123 and OXEL_DAYS=2, seeds 123 and 124 run.
  for (let seed = firstDay; seed < firstDay + days; seed++) {
    // Sets the clock back to the same start, so a seed doesn't depend on the days before it.
    useVirtualTime();
    const day = new WorkingDay(seed, oddities);
    await day.live();
    expect(day.complaints, `day ${seed}`).toEqual([]);
  }
});
