import { booleanAttribute, Directive, input } from '@angular/core';

/**
 * A field whose text `readTypedNumber` reads. It is one for texts with the keypad for numbers: the browser's own field for
 * numbers takes only what the phone's language writes, and drops a sign of any other without a word.
 */
@Directive({
  selector: 'ion-input[oxelNumberField]',
  host: { '[attr.inputmode]': 'isNumber() ? "decimal" : null', '(focusin)': 'select($event)' },
})
export class NumberFieldDirective {
  readonly isNumber = input(true, { alias: 'oxelNumberField', transform: booleanAttribute });

  /** What is typed takes the place of what stands there: 15 beside a 0 would be 150. */
  protected select({ target }: FocusEvent): void {
    if (this.isNumber() && target instanceof HTMLInputElement) target.select();
  }
}
