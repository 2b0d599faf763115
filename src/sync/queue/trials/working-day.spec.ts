import { useRealTime, useVirtualTime } from './virtual-time.fixture';
import { WorkingDay } from './working-day.fixture';

/** OXEL_DAYS=5000 lives through more days, OXEL_FIRST_DAY=123 begins with the one that failed. */
const days = Number(process.env['OXEL_DAYS'] ?? 80);
const firstDay = Number(process.env['OXEL_FIRST_DAY'] ?? 1);

afterEach(useRealTime);

it.each([
  ['a plain server', false, false, false],
  ['an odd server', true, false, false],
  ['a slow phone', false, true, false],
  ['a server that stumbles over some requests', false, false, true],
])(
  `brings everything home on ${days} working days with %s`,
  { timeout: 3_600_000 },
  async (_, isOdd, isSlow, stumbles) => {
    for (let seed = firstDay; seed < firstDay + days; seed++) {
      useVirtualTime();
      const day = new WorkingDay(seed, isOdd, isSlow, stumbles);
      await day.live();
      expect(day.complaints, `day ${seed}`).toEqual([]);
    }
  },
);
