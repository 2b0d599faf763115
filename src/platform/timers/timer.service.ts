import { Injectable } from '@angular/core';
import { interval, map, merge, type Observable, startWith, Subject, take } from 'rxjs';

const minute = 60_000;

/** Gives every screen and service the same clock ticks. */
@Injectable({ providedIn: 'root' })
export class TimerService {
  private readonly minuteTicks = new Subject<void>();

  constructor() {
    this.delayToNextMinuteChange();
  }

  /** Ticks at every full minute of the clock, the next one first. */
  getMinutelyTimer(): Observable<void> {
    return this.minuteTicks.asObservable();
  }

  /** 0 at once, then 1, 2, 3 and so on, a second apart from the time of subscription. */
  getSecondTimer(): Observable<number> {
    return interval(1000).pipe(
      map((seconds) => seconds + 1),
      startWith(0),
    );
  }

  /** Ticks every second for the first minute, and at every full minute. */
  getMinutelyTimerStartingWithSeconds(): Observable<number | void> {
    return merge(interval(1000).pipe(take(60)), this.minuteTicks);
  }

  triggerChange(): void {
    this.minuteTicks.next();
    this.delayToNextMinuteChange();
  }

  /** Reckoned anew from the clock each time, so that late ticks never add up. */
  delayToNextMinuteChange(): void {
    setTimeout(() => this.triggerChange(), minute - (Date.now() % minute));
  }
}
