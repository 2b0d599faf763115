import type { EntityChange, NamedChange } from '../../core/entities/entity-changes';
import type { ChangeReceiver } from './worker-listener';

/** Records that the application reads from a message without the screen standing still. */
export const portionSize = 250;

/**
 * Hands changes over in portions of at most so many records. While the application works on one, the next is
 * being made.
 */
export class ChangePortions {
  private portion: NamedChange[] = [];
  private room: number;
  private taken: void | Promise<void> = undefined;

  constructor(
    private readonly receive: ChangeReceiver,
    private readonly size = portionSize,
  ) {
    this.room = size;
  }

  /** Whatever a change holds beside its records goes with the first of them. */
  async add(name: string, change: EntityChange): Promise<void> {
    const { items = [] } = change;
    let from = 0;
    do {
      if (this.room === 0) await this.handOver();
      const some = items.slice(from, from + this.room);
      this.portion.push([name, from ? { items: some } : { ...change, items: some }]);
      this.room -= some.length;
      from += some.length;
    } while (from < items.length);
  }

  /** Done when everything has been taken over. */
  async finish(): Promise<void> {
    await this.handOver();
    await this.taken;
  }

  private async handOver(): Promise<void> {
    const { portion } = this;
    this.portion = [];
    this.room = this.size;
    await this.taken;
    this.taken = this.receive(portion);
  }
}
