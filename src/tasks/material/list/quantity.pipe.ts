import { inject, Pipe, type PipeTransform } from '@angular/core';
import { writeNumber } from '../../../core/format/typed-number';
import { LocalizationService } from '../../../platform/localisation/localization.service';

/** With the decimal sign of the language: in German 1.255 kilos read as more than a thousand. */
// Not pure, since the language may change while a screen stays open.
@Pipe({ name: 'quantity', pure: false })
export class QuantityPipe implements PipeTransform {
  private readonly localization = inject(LocalizationService);

  transform(quantity: number | undefined): string {
    return quantity === undefined ? '' : writeNumber(quantity, this.localization.getFormattingLocale());
  }
}
