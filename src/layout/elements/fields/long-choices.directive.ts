import { Directive, ElementRef, inject, Injector, input, output } from '@angular/core';
import type { FieldChoice } from './field-kind';

/** The kit draws every choice before it shows one: with thousands of them a phone stands still for a minute. */
const mostInPopover = 50;

export function isLong(choices: readonly FieldChoice[]): boolean {
  return choices.length > mostInPopover;
}

/** Opens a page with a search instead of the kit's list where there are many choices. */
@Directive({ selector: 'ion-select[oxelLongChoices]' })
export class LongChoicesDirective {
  private readonly injector = inject(Injector);
  private readonly select = inject<ElementRef<HTMLIonSelectElement>>(ElementRef).nativeElement;

  readonly oxelLongChoices = input.required<readonly FieldChoice[]>();
  readonly heading = input<string>();
  readonly chosen = output<unknown>();

  constructor() {
    this.select.addEventListener('click', (tap) => this.take(tap), { capture: true });
  }

  private take(tap: Event): void {
    if (!isLong(this.oxelLongChoices())) return;
    tap.stopImmediatePropagation();
    if (!this.select.disabled) void this.ask();
  }

  private async ask(): Promise<void> {
    const [{ ModalController }, { ChoicesModalComponent }] = await Promise.all([
      import('../../../platform/overlays/modal-controller'),
      import('./choices-modal.component'),
    ]);
    const modal = await this.injector.get(ModalController).create({
      component: ChoicesModalComponent,
      componentProps: {
        choices: this.oxelLongChoices(),
        heading: this.heading() ?? '',
        value: this.select.value,
      },
    });
    await modal.present();
    const { data } = await modal.onDidDismiss<FieldChoice>();
    if (data) this.chosen.emit(data.value);
  }
}
