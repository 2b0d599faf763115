import { inject, Injectable } from '@angular/core';
import { oneAfterAnother } from '../../core/utility/functions/one-after-another';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import type { FormValues } from './expression-values';
import type { FieldEdit } from './records/record-field';

/** What was changed on a screen. */
export interface TypedValues {
  /** By the fields' output ids. */
  readonly fields: FormValues;
  /** Of the fields of records, by names such as "Task.Comment". */
  readonly records: Readonly<Record<string, FieldEdit>>;
}

const settingName = 'typedValues';
const nothing: TypedValues = { fields: {}, records: {} };
/** Nobody comes back to a screen that lies further behind. */
const keptPlaces = 20;

/**
 * Remembers what was typed on a screen and not yet finished. Whoever looks something up on another line of work, or
 * whose phone has ended the application meanwhile, finds it again. It is about customers, so it lies encrypted.
 */
@Injectable({ providedIn: 'root' })
export class TypedValuesService {
  private readonly settings = inject(EncryptedSettings);
  private readonly inTurn = oneAfterAnother();
  private typed: Readonly<Record<string, TypedValues>> = {};

  /** By the names of their places. */
  get all(): Readonly<Record<string, TypedValues>> {
    return this.typed;
  }

  /** To be awaited before the first screen asks. */
  async restore(): Promise<void> {
    this.typed = (await this.settings.read<typeof this.typed>(settingName)) ?? {};
  }

  /**
   * Writes only what is new: forms tell of every change several times.
   * @param place the screen, as `placeOf` names it
   */
  keep(place: string, values: TypedValues): void {
    if (JSON.stringify(values) === JSON.stringify(this.find(place))) return;
    const { [place]: _known, ...others } = this.typed;
    const latest = Object.entries(others).slice(1 - keptPlaces);
    this.store({ ...Object.fromEntries(latest), [place]: values });
  }

  /** For a form that was left: nobody comes back to it. */
  forget(place: string): void {
    const { [place]: known, ...others } = this.typed;
    if (known) this.store(others);
  }

  find(place: string): TypedValues {
    return { ...nothing, ...this.typed[place] };
  }

  /** For the logout, which empties the table too. */
  forgetAll(): void {
    this.typed = {};
  }

  private store(typed: typeof this.typed): void {
    this.typed = typed;
    void this.inTurn(async () => {
      // A newer one is on its way already.
      if (typed === this.typed) await this.settings.keep(settingName, typed);
    });
  }
}
