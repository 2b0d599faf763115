import { Injectable } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import { ModalController as KitModalController } from '@ionic/angular/modal-controller';
import { createOnce } from './create-once';

/**
 * The kit's own, but loaded with the first screen that opens a modal instead of with the first page. A screen reader
 * calls each modal by the title that stands in it.
 */
@Injectable({ providedIn: 'root' })
export class ModalController extends KitModalController {
  override create(options: ModalOptions): Promise<HTMLIonModalElement> {
    return createOnce(options, async () => {
      const modal = await super.create(options);
      // The floating bar lies below it: there is nothing to keep free for it here.
      modal.style.setProperty('--oxel-floating-reserve', '0px');
      modal.addEventListener('didPresent', () => nameByTitle(modal), { once: true });
      return modal;
    });
  }
}

function nameByTitle(modal: HTMLIonModalElement): void {
  const title = modal.querySelector('oxel-title')?.textContent?.trim();
  if (title) modal.shadowRoot?.querySelector('[role=dialog]')?.setAttribute('aria-label', title);
}
