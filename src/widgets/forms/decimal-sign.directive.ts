import { Directive, inject } from '@angular/core';
import { decimalSignOf } from '../../core/format/locale-texts';
import { LocalizationService } from '../../platform/localisation/localization.service';

/**
 * The browser's field for numbers knows the decimal sign of the phone's language alone and drops any other without a word:
 * 12,5 typed into a German application on an English phone would be 125.
 */
@Directive({ selector: 'ion-input[oxelDecimalSign]', host: { '(beforeinput)': 'translate($event)' } })
export class DecimalSignDirective {
  private readonly localization = inject(LocalizationService);

  protected translate(typing: InputEvent): void {
    const { data, target, cancelable } = typing;
    const sign = decimalSignOf(navigator.language);
    const isNumber = target instanceof HTMLInputElement && target.type === 'number';
    const isForeign = data !== sign && data === decimalSignOf(this.localization.getFormattingLocale());
    if (!isNumber || !isForeign || !cancelable) return;
    typing.preventDefault();
    document.execCommand('insertText', false, sign);
  }
}
