import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonContent } from '@ionic/angular';
@Component({
  selector: 'oxel-login',
  imports: [IonContent],
  template: `<ion-content>login</ion-content>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginPage {}
