import { Directive, ElementRef, forwardRef, inject, Injector } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { ValueAccessor } from '@ionic/angular/common';

/** Makes the application's own text fields controls of a form, with the kit's marks for touched and invalid. */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector -- every such field can stand in a form
  selector: 'oxel-autocomplete, oxel-searchbar',
  providers: [
    {
      provide: NG_VALUE_ACCESSOR,
      useExisting: forwardRef(() => ComponentValueAccessorDirective),
      multi: true,
    },
  ],
  host: { '(ionChange)': 'takeValue($event)' },
})
export class ComponentValueAccessorDirective extends ValueAccessor {
  constructor() {
    super(inject(Injector), inject(ElementRef));
  }

  protected takeValue({ target }: Event): void {
    const field = target as HTMLElement & { readonly value?: string };
    this.handleValueChange(field, field.value);
  }
}
