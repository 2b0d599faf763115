import { Injectable } from '@angular/core';
import type { PopoverOptions } from '@ionic/angular';
import { PopoverController as KitPopoverController } from '@ionic/angular/popover-controller';
import { createOnce } from './create-once';

/**
 * The kit's own, but loaded with the first screen that opens a popover instead of with the first page. A screen reader
 * calls it by its title, or reads the little that stands in it, where it was given no name.
 */
@Injectable({ providedIn: 'root' })
export class PopoverController extends KitPopoverController {
  override create(options: PopoverOptions): Promise<HTMLIonPopoverElement> {
    return createOnce(options, async () => {
      const popover = await super.create(options);
      if (!options.htmlAttributes)
        popover.addEventListener('didPresent', () => nameByContent(popover), { once: true });
      return popover;
    });
  }
}

function nameByContent(popover: HTMLIonPopoverElement): void {
  popover.role = 'dialog';
  popover.ariaLabel = (popover.querySelector('h2') ?? popover).innerText;
}
