import { inject, Injectable } from '@angular/core';
import {
  kilometersToMeters,
  metersToKilometers,
  metersToMiles,
  milesToMeters,
} from '../../core/utility/values/distances';
import { LocalizationService } from '../localisation/localization.service';
import { NumberFormatter } from './number-formatter';

/** No unit means kilometres. */
export type DistanceUnit = 'km' | 'mi' | null | undefined;

@Injectable({ providedIn: 'root' })
export class DistanceFormatter {
  private readonly localization = inject(LocalizationService);
  private readonly numberFormatter = inject(NumberFormatter);

  formatDistance(meters: number, unit?: DistanceUnit): string {
    return `${this.getFormattedDistance(meters, unit)} ${this.getUnitLabel(unit)}`;
  }

  getFormattedDistance(meters: number, unit?: DistanceUnit): string {
    return this.numberFormatter.formatDecimal(this.getDistance(meters, unit));
  }

  getUnitLabel(unit?: DistanceUnit): string {
    const key = unit === 'mi' ? 'global_measurement_miles_abbrev' : 'global_measurement_kilometer_abbrev';
    return this.localization.translate(key);
  }

  getDistance(meters: number, unit?: DistanceUnit): number {
    return unit === 'mi' ? metersToMiles(meters) : metersToKilometers(meters);
  }

  getMeters(distance: number, unit?: DistanceUnit): number {
    return unit === 'mi' ? milesToMeters(distance) : kilometersToMeters(distance);
  }
}
