import { Directive, effect, ElementRef, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { LocalizationService } from '../../platform/localisation/localization.service';

/** The buttons of a select in the user's language. */
@Directive({ selector: 'ion-select[oxelLocaleSelect]' })
export class LocaleSelectDirective {
  constructor() {
    const localization = inject(LocalizationService);
    const language = toSignal(localization.translationChanged);
    const select = inject<ElementRef<HTMLIonSelectElement>>(ElementRef).nativeElement;
    effect(() => {
      language();
      select.okText = localization.translate('global_label_button_ok');
      select.cancelText = localization.translate('global_label_button_cancel');
    });
  }
}
