import { Injectable } from '@angular/core';
import type { PopoverOptions } from '@ionic/angular';
import { PopoverController as KitPopoverController } from '@ionic/angular/popover-controller';
import { createOnce } from './create-once';

/** The kit's own, but loaded with the first screen that opens a popover instead of with the first page. */
@Injectable({ providedIn: 'root' })
export class PopoverController extends KitPopoverController {
  override create(options: PopoverOptions): Promise<HTMLIonPopoverElement> {
    return createOnce(options, () => super.create(options));
  }
}
