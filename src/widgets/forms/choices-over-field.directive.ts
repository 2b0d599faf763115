import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

/** Lets the choices of a select lie over the whole width of its field, where long ones have room. */
@Directive({ selector: 'ion-select[oxelChoicesOverField]' })
export class ChoicesOverFieldDirective {
  constructor() {
    const select = inject<ElementRef<HTMLIonSelectElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      const event = { detail: { ionShadowTarget: select.closest('.oxel-field') } };
      select.interfaceOptions = { size: 'cover', event };
    });
  }
}
