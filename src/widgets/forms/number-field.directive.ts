import { booleanAttribute, Directive, input } from '@angular/core';
import { selectAll } from '../../platform/focus/select-all';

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

  protected select({ target }: FocusEvent): void {
    if (this.isNumber() && target instanceof HTMLInputElement) selectAll(target);
  }
}
