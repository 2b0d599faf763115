import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonContent } from '@ionic/angular';
@Component({
  selector: 'oxel-root-process',
  imports: [IonContent],
  template: `<ion-content>root</ion-content>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RootProcessPage {}
