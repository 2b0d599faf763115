import { inject, Injectable } from '@angular/core';
import { EnumDistanceUnit } from '../../core/entities/enums/reports/enum-distance-unit';
import { AppSettingsService } from '../settings/app-settings.service';
import { DistanceFormatter } from './distance-formatter';

/** Distances in the unit that the user chose. */
@Injectable({ providedIn: 'root' })
export class DistanceUnitService {
  private readonly appSettings = inject(AppSettingsService);
  private readonly distanceFormatter = inject(DistanceFormatter);

  getUnit(): 'mi' | 'km' {
    return this.appSettings.distanceUnit === EnumDistanceUnit.enumdistanceunit_miles ? 'mi' : 'km';
  }

  formatDistance(meters: number): string {
    return this.distanceFormatter.formatDistance(meters, this.getUnit());
  }

  getUnitLabel(): string {
    return this.distanceFormatter.getUnitLabel(this.getUnit());
  }

  getFormattedDistance(meters: number): string {
    return this.distanceFormatter.getFormattedDistance(meters, this.getUnit());
  }
}
