import { inject, Injectable } from '@angular/core';
import { StateStorage } from '../../engine/state/state-storage';

/** By the place and the name of the field. */
type TypedValues = Readonly<Record<string, Readonly<Record<string, unknown>>>>;

const storageKey = 'typedValues';
/** Nobody comes back to a screen that lies further behind. */
const keptPlaces = 20;

/**
 * Remembers what was typed on a screen and not yet finished. Whoever looks something up on another line of work, or
 * whose phone has ended the application meanwhile, finds it again.
 */
@Injectable({ providedIn: 'root' })
export class TypedValuesService {
  private readonly storage = inject(StateStorage);
  private typed = (this.storage.getItem(storageKey) ?? {}) as TypedValues;

  /** @param place the screen, as `placeOf` names it */
  keep(place: string, field: string, value: unknown): void {
    const { [place]: known, ...others } = this.typed;
    const latest = Object.entries(others).slice(1 - keptPlaces);
    this.store({ ...Object.fromEntries(latest), [place]: { ...known, [field]: value } });
  }

  find(place: string): ReadonlyMap<string, unknown> {
    return new Map(Object.entries(this.typed[place] ?? {}));
  }

  forgetAll(): void {
    this.store({});
  }

  private store(typed: TypedValues): void {
    this.typed = typed;
    this.storage.setItem(storageKey, typed);
  }
}
