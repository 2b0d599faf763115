import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonApp, IonRouterOutlet } from '@ionic/angular';
import { PageFollower } from '../pages/page-follower';
import { ServiceInitializer } from '../start/service-initializer';

@Component({
  selector: 'oxel-root',
  imports: [IonApp, IonRouterOutlet],
  template: `<ion-app><ion-router-outlet id="main-content" [swipeGesture]="false" /></ion-app>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RootComponent {
  constructor() {
    inject(PageFollower).start();
    inject(ServiceInitializer).initAll();
  }
}
