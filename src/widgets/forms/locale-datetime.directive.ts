import { Directive, effect, ElementRef, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { LocalizationService } from '../../platform/localisation/localization.service';

const monday = 1;

/** The names of days and months, the order of a date and the buttons of a picker in the user's language. */
@Directive({ selector: 'ion-datetime[oxelLocaleDatetime]' })
export class LocaleDatetimeDirective {
  constructor() {
    const localization = inject(LocalizationService);
    const language = toSignal(localization.translationChanged);
    const picker = inject<ElementRef<HTMLIonDatetimeElement>>(ElementRef).nativeElement;
    // In every language that the application has.
    picker.firstDayOfWeek = monday;
    effect(() => {
      language();
      picker.locale = localization.getFormattingLocale();
      picker.doneText = localization.translate('global_label_button_ok');
      picker.cancelText = localization.translate('global_label_button_cancel');
    });
  }
}
