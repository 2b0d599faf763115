/*
 * Checks the ticks against a faked clock that stands at 10:15:42.300. It must be faked before the
 * service is created, whose constructor already reads the time and sets the first timeout.
 */
import { TestBed } from '@angular/core/testing';
import { TimerService } from './timer.service';

describe('TimerService', () => {
  let timer: TimerService;

  beforeEach(() => {
    vi.useFakeTimers({ now: new Date(2024, 4, 1, 10, 15, 42, 300) });
    timer = TestBed.inject(TimerService);
  });
  afterEach(() => vi.useRealTimers());

  it('ticks at full minutes, whenever it was created or asked', () => {
    const ticks: string[] = [];
    const note = () => ticks.push(new Date().toTimeString().slice(0, 8));
    timer.getMinutelyTimer().subscribe(note);
    // The full minute is 17,700 ms away, so this stops 1 ms before it.
    vi.advanceTimersByTime(17_699);
    expect(ticks).toEqual([]);
    vi.advanceTimersByTime(30_000);
    timer.getMinutelyTimer().subscribe(note);
    vi.advanceTimersByTime(30_001);
    // The second subscriber joined at 10:16:29.999, so it shares only the tick of 10:17.
    expect(ticks).toEqual(['10:16:00', '10:17:00', '10:17:00']);
  });

  it('counts seconds from 0 for each subscriber', () => {
    const seconds: number[] = [];
    const subscription = timer.getSecondTimer().subscribe((second) => seconds.push(second));
    expect(seconds).toEqual([0]);
    vi.advanceTimersByTime(2000);
    subscription.unsubscribe();
    vi.advanceTimersByTime(2000);
    expect(seconds).toEqual([0, 1, 2]);
  });

  it('ticks by seconds for the first minute only', () => {
    let ticks = 0;
    timer.getMinutelyTimerStartingWithSeconds().subscribe(() => ticks++);
    vi.advanceTimersByTime(60_000);
    // 60 ticks by seconds and one full minute, reached after 17.7 seconds.
    expect(ticks).toBe(61);
    vi.advanceTimersByTime(120_000);
    expect(ticks).toBe(63);
  });
});
