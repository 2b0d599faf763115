import { Directive, ElementRef, inject, input, type OnInit } from '@angular/core';

/** Names an element for trials, once and for all. */
@Directive({ selector: '[oxelDataTestId]' })
export class DataTestIdDirective implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly oxelDataTestId = input<string>();

  ngOnInit(): void {
    const id = this.oxelDataTestId();
    if (id) this.element.setAttribute('data-test-id', id);
  }
}
