import { inject, Injectable } from '@angular/core';
import { formatNumber } from '../../core/format/locale-texts';
import { LocalizationService } from '../localisation/localization.service';

const euro: Intl.NumberFormatOptions = { style: 'currency', currency: 'EUR', minimumFractionDigits: 2 };

@Injectable({ providedIn: 'root' })
export class CurrencyFormatter {
  private readonly localization = inject(LocalizationService);

  /** Every language of the application counts in euro. */
  formatCurrency(amount: number | string): string {
    return formatNumber(amount, this.localization.getFormattingLocale(), euro);
  }
}
