import { Directive, input } from '@angular/core';

/**
 * A field of several lines, as high as its text. Once new styles have come into the page, such as with the first signature,
 * iPhones no longer follow the text; they look at it again when a style that the field hands down has changed.
 */
@Directive({
  selector: 'ion-textarea[oxelGrowingField]',
  host: { '[style.--text-length]': 'value().length' },
})
export class GrowingFieldDirective {
  readonly value = input.required<string>();
}
