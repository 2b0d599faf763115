import { inject, Injectable } from '@angular/core';
import { formatNumber } from '../../core/format/locale-texts';
import { LocalizationService } from '../localisation/localization.service';

export type FractionDigits = Pick<
  Intl.NumberFormatOptions,
  'minimumFractionDigits' | 'maximumFractionDigits'
>;

const atMostOneDecimal: FractionDigits = { minimumFractionDigits: 0, maximumFractionDigits: 1 };

@Injectable({ providedIn: 'root' })
export class NumberFormatter {
  private readonly localization = inject(LocalizationService);

  formatDecimal(value: number | string, options: FractionDigits | null = null): string {
    return formatNumber(value, this.localization.getFormattingLocale(), options ?? atMostOneDecimal);
  }
}
