/*
 * Draws one row of a choice as a button with the role of a radio button. It keeps no state:
 * whether it is chosen comes in from the parent, and a tap is merely reported, so the row looks
 * unchanged until the parent sets isChosen anew.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input, output } from '@angular/core';

/** One of several things of which one can be chosen. */
@Component({
  selector: 'oxel-choice-row',
  template: `
    <button type="button" role="radio" [attr.aria-checked]="isChosen()" (click)="choose.emit()">
      <oxel-icon size="medium" [name]="isChosen() ? 'radio-button-on' : 'radio-button-off'" />
      <span class="texts">
        @if (label(); as label) {
          <small>{{ label }}</small>
        }
        {{ text() }}
      </span>
    </button>
  `,
  styles: `
    :host {
      display: block;
      width: 100%;
    }

    button {
      display: flex;
      gap: var(--size-L);
      align-items: center;
      width: 100%;
      min-height: var(--look-touch-usual);
      padding: var(--size-M) var(--look-page-side);
      border: 0;
      border-bottom: 1px solid var(--look-line);
      background: none;
      color: var(--ion-text-color);
      font: var(--look-text-row-title);
      text-align: start;
      cursor: pointer;
    }

    button:active {
      background: var(--look-ground);
    }

    oxel-icon {
      flex: none;
      color: var(--color-gray-500);
    }

    [aria-checked='true'] {
      font-weight: var(--look-weight-strong);
    }

    [aria-checked='true'] oxel-icon {
      color: var(--ion-color-primary);
    }

    .texts {
      min-width: 0;
      overflow-wrap: break-word;
    }

    small {
      display: block;
      font: var(--look-text-label);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChoiceRowComponent {
  /**
   * A small line above the text; undefined or an empty string leaves it out.
   */
  readonly label = input<string>();
  readonly text = input.required<string>();
  /**
   * Decides the icon and aria-checked. The styles hang on that attribute, so bold text and colour
   * follow it too.
   */
  readonly isChosen = input.required<boolean>();
  /**
   * Carries no value and fires for a row that is already chosen as well; the parent knows which
   * row it bound.
   */
  readonly choose = output();
}
