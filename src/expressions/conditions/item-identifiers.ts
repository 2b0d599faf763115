import type { Identifiers } from './condition-context';

/** The values of one item of a list, in front of the values that hold around the list. */
export class ItemIdentifiers implements Identifiers {
  private readonly own = new Map<string, unknown>();

  constructor(private readonly around: Identifiers | undefined) {}

  set(key: string, value: unknown): void {
    this.own.set(key, value);
  }

  get(key: string): unknown {
    return this.own.has(key) ? this.own.get(key) : this.around?.get(key);
  }

  has(key: string): boolean {
    return this.own.has(key) || (this.around?.has(key) ?? false);
  }
}
