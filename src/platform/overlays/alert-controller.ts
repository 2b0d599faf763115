import { Injectable } from '@angular/core';
import type { AlertOptions } from '@ionic/angular';
import { AlertController as KitAlertController } from '@ionic/angular/alert-controller';
import { confirmByKey } from './confirm-by-key';
import { createOnce } from './create-once';
import { labelInputs } from './label-inputs';

/** The kit's own; the message tells one alert from another. What is typed into it has a label, and a key that answers. */
@Injectable({ providedIn: 'root' })
export class AlertController extends KitAlertController {
  override create(options: AlertOptions): Promise<HTMLIonAlertElement> {
    const component = JSON.stringify([options.header, options.subHeader, options.message]);
    return createOnce({ ...options, component }, async () => {
      const alert = await super.create(options);
      if (options.inputs) {
        labelInputs(alert, options.inputs);
        confirmByKey(alert);
      }
      return alert;
    });
  }
}
