import { inject, Pipe, type PipeTransform } from '@angular/core';
import { CurrencyFormatter } from '../../../platform/format/currency-formatter';

/** An amount of money as the user of the language writes it. */
// Not pure, since the language may change while a screen stays open.
@Pipe({ name: 'currency', pure: false })
export class CurrencyPipe implements PipeTransform {
  private readonly formatter = inject(CurrencyFormatter);

  transform(amount: number): string {
    return this.formatter.formatCurrency(amount);
  }
}
