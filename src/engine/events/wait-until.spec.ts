import { waitUntil } from './wait-until';

const day = 86_400_000;

describe('waitUntil', () => {
  beforeEach(() => vi.useFakeTimers({ now: new Date(2024, 0, 1) }));
  afterEach(() => vi.useRealTimers());

  it.each([
    ['a few seconds', 3000],
    ['no time at all', 0],
  ])('waits for %s', async (_, wait) => {
    const reached = vi.fn();
    waitUntil(new Date(Date.now() + wait)).subscribe({ complete: reached });
    await vi.advanceTimersByTimeAsync(Math.max(wait - 1, 0));
    expect(reached).toHaveBeenCalledTimes(wait ? 0 : 1);
    await vi.advanceTimersByTimeAsync(1);
    expect(reached).toHaveBeenCalledTimes(1);
    expect(vi.getTimerCount()).toBe(0);
  });

  it('follows the clock, not the time awake, and beyond the reach of one timer', async () => {
    const reached = vi.fn();
    waitUntil(new Date(Date.now() + 40 * day)).subscribe(reached);
    await vi.advanceTimersByTimeAsync(120_000);
    expect(reached).not.toHaveBeenCalled();
    vi.setSystemTime(Date.now() + 40 * day);
    await vi.advanceTimersByTimeAsync(60_000);
    expect(reached).toHaveBeenCalledTimes(1);
  });
});
