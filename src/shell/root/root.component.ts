import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonMenu } from '@ionic/angular/ion-menu';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonSplitPane } from '@ionic/angular/ion-split-pane';
import { RequestIndicatorComponent } from '../../widgets/request-queue/request-indicator.component';
import { SideMenuComponent } from '../menu/side-menu.component';
import { PageFollower } from '../pages/page-follower';
import { ServiceInitializer } from '../start/service-initializer';

/** The frame around every page. */
@Component({
  selector: 'oxel-root',
  imports: [IonApp, IonMenu, IonRouterOutlet, IonSplitPane, RequestIndicatorComponent, SideMenuComponent],
  template: `
    <ion-app>
      <ion-split-pane contentId="main-content">
        <ion-menu contentId="main-content" type="push">
          <oxel-side-menu />
        </ion-menu>
        <ion-router-outlet id="main-content" [swipeGesture]="false" />
      </ion-split-pane>
      <oxel-request-indicator />
    </ion-app>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RootComponent {
  constructor() {
    inject(PageFollower).start();
    inject(ServiceInitializer).initAll();
  }
}
