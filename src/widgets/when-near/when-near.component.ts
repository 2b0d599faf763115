import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  contentChild,
  DestroyRef,
  ElementRef,
  inject,
  signal,
  TemplateRef,
} from '@angular/core';
import { observeNearness } from './observe-nearness';

/**
 * Draws the template in it once it comes near the part that can be seen, and keeps it from then on: for long lists
 * whose rows differ in height. Until then the host's own style says how high it is.
 */
@Component({
  selector: 'oxel-when-near',
  imports: [NgTemplateOutlet],
  template: `
    @if (isNear()) {
      <ng-container [ngTemplateOutlet]="content()" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
  `,
  host: { '[class.drawn]': 'isNear()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WhenNearComponent {
  protected readonly content = contentChild.required<TemplateRef<unknown>>(TemplateRef);
  protected readonly isNear = signal(false);

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    inject(DestroyRef).onDestroy(observeNearness(nativeElement, () => this.isNear.set(true)));
  }
}
