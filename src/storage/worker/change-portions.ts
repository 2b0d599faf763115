import { type ProxyMethods, releaseProxy } from 'comlink';
import type { EntityChange, NamedChange } from '../../core/entities/entity-changes';
import type { ChangeReceiver } from './worker-listener';

/** Records that the application reads from a message without the screen standing still. */
export const portionSize = 250;

/**
 * Hands changes over in portions of at most so many records, each as soon as it is full: the application works on them
 * while the next ones are being made.
 */
export class ChangePortions {
  private portion: NamedChange[] = [];
  private room: number;
  private readonly taken: (void | Promise<void>)[] = [];

  constructor(
    private readonly receive: ChangeReceiver,
    private readonly size = portionSize,
  ) {
    this.room = size;
  }

  /** Whatever a change holds beside its records goes with the first of them. */
  add(name: string, change: EntityChange): void {
    const { items = [] } = change;
    let from = 0;
    do {
      if (this.room === 0) this.handOver();
      const some = items.slice(from, from + this.room);
      this.portion.push([name, from ? { items: some } : { ...change, items: some }]);
      this.room -= some.length;
      from += some.length;
    } while (from < items.length);
  }

  /** Done when everything has been taken over. */
  async finish(): Promise<void> {
    this.handOver();
    await Promise.all(this.taken);
    // The line to the application would stay, and hold all that went over it, until this worker runs out of memory.
    (this.receive as Partial<ProxyMethods>)[releaseProxy]?.();
  }

  private handOver(): void {
    const { portion } = this;
    this.portion = [];
    this.room = this.size;
    this.taken.push(this.receive(portion));
  }
}
