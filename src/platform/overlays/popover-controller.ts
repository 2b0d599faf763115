import { Injectable } from '@angular/core';
import { PopoverController as KitPopoverController } from '@ionic/angular/popover-controller';

/** The kit's own, but loaded with the first screen that opens a popover instead of with the first page. */
@Injectable({ providedIn: 'root' })
export class PopoverController extends KitPopoverController {}
