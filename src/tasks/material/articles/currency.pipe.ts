import { inject, Pipe, type PipeTransform } from '@angular/core';
import { CurrencyFormatter } from '../../../platform/format/currency-formatter';

/** An amount of money as the user of the language writes it. */
@Pipe({ name: 'currency' })
export class CurrencyPipe implements PipeTransform {
  private readonly formatter = inject(CurrencyFormatter);

  transform(amount: number): string {
    return this.formatter.formatCurrency(amount);
  }
}
