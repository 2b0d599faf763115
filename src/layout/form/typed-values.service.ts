import { inject, Injectable } from '@angular/core';
import { EncryptedSettings } from '../../storage/encrypted-settings';

/** By the place and the name of the field. */
type TypedValues = Readonly<Record<string, Readonly<Record<string, unknown>>>>;

const settingName = 'typedValues';
/** Nobody comes back to a screen that lies further behind. */
const keptPlaces = 20;

/**
 * Remembers what was typed on a screen and not yet finished. Whoever looks something up on another line of work, or
 * whose phone has ended the application meanwhile, finds it again. It is about customers, so it lies encrypted.
 */
@Injectable({ providedIn: 'root' })
export class TypedValuesService {
  private readonly settings = inject(EncryptedSettings);
  private typed: TypedValues = {};

  /** To be awaited before the first screen asks. */
  async restore(): Promise<void> {
    this.typed = (await this.settings.read<TypedValues>(settingName)) ?? {};
  }

  /** @param place the screen, as `placeOf` names it */
  keep(place: string, field: string, value: unknown): void {
    const { [place]: known, ...others } = this.typed;
    const latest = Object.entries(others).slice(1 - keptPlaces);
    this.typed = { ...Object.fromEntries(latest), [place]: { ...known, [field]: value } };
    void this.settings.keep(settingName, this.typed);
  }

  find(place: string): ReadonlyMap<string, unknown> {
    return new Map(Object.entries(this.typed[place] ?? {}));
  }

  /** For the logout, which empties the table too. */
  forgetAll(): void {
    this.typed = {};
  }
}
