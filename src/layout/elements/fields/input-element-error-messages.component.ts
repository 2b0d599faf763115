import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl } from '@angular/forms';
import { combineLatest, map, of, startWith, switchMap } from 'rxjs';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { validationMessages } from './validation-messages';

/** What is wrong with a field, below it. */
@Component({
  selector: 'oxel-input-element-error-messages',
  template: `
    @for (message of messages(); track message) {
      <p class="oxel-field-message error" role="alert"><oxel-icon name="alert-circle" />{{ message }}</p>
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InputElementErrorMessagesComponent {
  private readonly localization = inject(LocalizationService);

  readonly inputControl = input.required<AbstractControl | null>();

  protected readonly messages = toSignal(
    toObservable(this.inputControl).pipe(
      switchMap((control) => (control ? this.messagesOf(control) : of([]))),
    ),
  );

  private messagesOf(control: AbstractControl) {
    const translate = this.localization.translate.bind(this.localization);
    return combineLatest([control.events.pipe(startWith(null)), this.localization.translationChanged]).pipe(
      map(() => validationMessages(control.errors, control.touched, translate)),
    );
  }
}
