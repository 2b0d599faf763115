import { inject, Injectable } from '@angular/core';
import { AppSettingsService } from '../../platform/settings/app-settings.service';

/**
 * Remembers what was typed on a screen and not yet finished. Whoever looks something up on another line of work finds
 * it again; whoever logs out leaves nothing behind.
 */
@Injectable({ providedIn: 'root' })
export class TypedValuesService {
  private readonly places = new Map<string, Map<string, unknown>>();

  constructor() {
    inject(AppSettingsService).selectActiveResourceId.subscribe((resource) => {
      if (!resource) this.places.clear();
    });
  }

  /** @param place the screen, as `placeOf` names it */
  keep(place: string, field: string, value: unknown): void {
    if (!this.places.has(place)) this.places.set(place, new Map());
    this.places.get(place)?.set(field, value);
  }

  find(place: string): ReadonlyMap<string, unknown> {
    return this.places.get(place) ?? new Map();
  }
}
