import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl } from '@angular/forms';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { controlState } from '../../form/control-state';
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
  private readonly language = toSignal(this.localization.translationChanged);

  readonly inputControl = input.required<AbstractControl | null>();
  /** How to write a number that can't be read. */
  readonly example = input<string>();

  protected readonly messages = computed(() => {
    this.language();
    const control = this.inputControl();
    if (!control) return [];
    const { errors, touched } = controlState(control)();
    return validationMessages(errors, touched, (text) => this.localization.translate(text), this.example());
  });
}
