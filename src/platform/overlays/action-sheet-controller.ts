import { Injectable } from '@angular/core';
import type { ActionSheetOptions } from '@ionic/angular';
import { ActionSheetController as KitActionSheetController } from '@ionic/angular/action-sheet-controller';
import { createOnce } from './create-once';

/** The kit's own; what is offered tells one sheet from another. */
@Injectable({ providedIn: 'root' })
export class ActionSheetController extends KitActionSheetController {
  override create(options: ActionSheetOptions): Promise<HTMLIonActionSheetElement> {
    const component = JSON.stringify([options.header, options.buttons]);
    return createOnce({ ...options, component }, () => super.create(options));
  }
}
