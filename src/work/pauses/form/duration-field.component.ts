/*
 * Wraps the kit's amount control to take a length in minutes, with 1 as the smallest. It keeps no
 * value of its own: the parent passes the minutes in, and a change goes out through an output for
 * the parent to store and hand in again.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input, output } from '@angular/core';

const wholeDay = 1440;

/** How many minutes a pause took. */
@Component({
  selector: 'oxel-duration-field',
  template: `
    <span class="oxel-field-label" aria-hidden="true">{{ label() }}</span>
    <oxel-amount
      [attr.aria-label]="label()"
      [attr.data-test-id]="testId()"
      [dataId]="dataId()"
      [minAmount]="1"
      [maxAmount]="most()"
      [countSteps]="steps"
      [manualInput]="true"
      [actualAmount]="minutes()"
      (changeAmount)="minutesChange.emit($any($event).detail.actualAmount)"
    />
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--size-M);
      margin-top: var(--size-S);
    }

    span {
      padding-inline: var(--size-L);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DurationFieldComponent {
  readonly label = input.required<string>();
  readonly dataId = input.required<string>();
  readonly minutes = input.required<number>();
  /**
   * A parent that sets no maximum gets 1440, while the confirmation form passes 480.
   */
  readonly most = input(wholeDay);
  readonly testId = input<string>();
  readonly minutesChange = output<number>();

  protected readonly steps = [5, 15];
}
