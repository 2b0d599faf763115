import { map, type Observable, of, timer } from 'rxjs';
import { shortestDay } from './operators/leaving/finish-process';

/** Milliseconds: who waits that long for an answer leaves the page its time. */
const longPause = 1000;

/**
 * Operations may lead back to each other without a screen between them, say until there is a tour, and events as well.
 * They would leave the page no time for anything else, so in the end each has to wait as long as a day without work
 * lasts.
 */
export class Brake {
  private begun = 0;
  private inARow = 0;

  /** @param mostInARow more of them than any sound workflow has without a pause */
  constructor(private readonly mostInARow: number) {}

  count(): this {
    this.inARow = Date.now() - this.begun < longPause ? this.inARow + 1 : 1;
    return this;
  }

  /** Emits once when the one that was counted last may begin. */
  turn(): Observable<void> {
    const turn = this.inARow > this.mostInARow ? timer(shortestDay) : of(0);
    return turn.pipe(
      map(() => {
        this.begun = Date.now();
      }),
    );
  }
}
