import { inject, Injectable } from '@angular/core';
import { TimeUnit } from '../../core/dates/time-units';
import { type ClockUnit, formatDuration } from '../../core/format/duration-text';
import { LocalizationService } from '../localisation/localization.service';

const abbreviations: Record<ClockUnit, string> = {
  [TimeUnit.Second]: 'global_time_seconds_abbrev',
  [TimeUnit.Minute]: 'global_time_minutes_abbrev',
  [TimeUnit.Hour]: 'global_time_hours_abbrev',
};

@Injectable({ providedIn: 'root' })
export class DurationFormatter {
  private readonly localization = inject(LocalizationService);

  formatSeconds(seconds: number): string {
    return this.formatDuration(seconds, TimeUnit.Second);
  }

  formatMinutes(minutes: number): string {
    return this.formatDuration(minutes, TimeUnit.Minute);
  }

  formatDuration(value: number, unit: ClockUnit): string {
    return formatDuration(value, unit, (part) => this.getUnit(part));
  }

  getUnit(unit: ClockUnit): string {
    return this.localization.translate(abbreviations[unit]);
  }
}
