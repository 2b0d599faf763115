/*
 * Wraps a submit button that locks itself and shows a spinner while the parent says that work is
 * under way. The component doesn't track the work: the parent must set `loadingSpinnerActive` and
 * take it back, also after a failure, or the button stays locked.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

/** Submits a form, and shows that it is on its way. */
@Component({
  selector: 'oxel-button-with-spinner',
  imports: [IonSpinner],
  template: `
    <oxel-button
      type="submit"
      color="primary"
      expand="block"
      [fill]="fill()"
      [class.busy]="loadingSpinnerActive()"
      [attr.aria-busy]="loadingSpinnerActive()"
      [disabled]="disabled() || loadingSpinnerActive()"
    >
      <ng-content />
      @if (loadingSpinnerActive()) {
        <ion-spinner aria-hidden="true" name="crescent" />
      }
    </oxel-button>
  `,
  styles: `
    :host {
      display: block;
    }

    /* It can't be pressed again, but stays the pressed button. */
    .busy {
      --color-gray-200: var(--ion-color-primary-shade);
      --color-gray-500: var(--ion-color-primary-contrast);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ButtonWithSpinnerComponent {
  /**
   * Locks without a spinner; the button is enabled only when this and `loadingSpinnerActive` are
   * both false.
   */
  readonly disabled = input(false);
  readonly fill = input<'solid' | 'outline'>('solid');
  readonly loadingSpinnerActive = input(false);
}
