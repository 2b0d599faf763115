import { useRealTime, useVirtualTime } from './virtual-time.fixture';
import { WorkingDay } from './working-day.fixture';

/** OXEL_DAYS=5000 lives through more days, OXEL_FIRST_DAY=123 begins with the one that failed. */
const days = Number(process.env['OXEL_DAYS'] ?? 150);
const firstDay = Number(process.env['OXEL_FIRST_DAY'] ?? 1);

afterEach(useRealTime);

it(`brings everything home on ${days} working days`, { timeout: 3_600_000 }, async () => {
  for (let seed = firstDay; seed < firstDay + days; seed++) {
    useVirtualTime();
    const day = new WorkingDay(seed);
    await day.live();
    expect(day.complaints, `day ${seed}`).toEqual([]);
  }
});
