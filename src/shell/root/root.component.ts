import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonApp } from '@ionic/angular/ion-app';
import { IonMenu } from '@ionic/angular/ion-menu';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonSplitPane } from '@ionic/angular/ion-split-pane';
import { focusScreen } from '../../engine/hosting/focus-screen';
import { inOwnPiece } from '../../platform/timers/in-own-piece';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { RequestIndicatorComponent } from '../../widgets/request-queue/request-indicator.component';
import { SideMenuComponent } from '../menu/side-menu.component';
import { PageFollower } from '../pages/page-follower';
import { PhoneEvents } from './phone-events';
import { showWhatIsTyped } from './show-what-is-typed';

/** The frame around every page. */
@Component({
  selector: 'oxel-root',
  imports: [IonApp, IonMenu, IonRouterOutlet, IonSplitPane, RequestIndicatorComponent, SideMenuComponent],
  template: `
    <ion-app>
      <ion-split-pane contentId="main-content">
        @defer (when isLoggedIn()) {
          <ion-menu class="split-pane-side" contentId="main-content" type="push" (ionDidClose)="leaveMenu()">
            <oxel-side-menu />
          </ion-menu>
        }
        <ion-router-outlet id="main-content" [swipeGesture]="false" />
      </ion-split-pane>
      @defer (when isLoggedIn()) {
        <oxel-request-indicator />
      }
    </ion-app>
  `,
  styles: `
    /* The kit darkens the page only behind menus that lie over it. */
    ion-menu.md ~ ion-router-outlet.menu-content-open::after {
      position: absolute;
      inset: 0;
      z-index: 1000;
      background: var(--look-backdrop);
      content: '';
      opacity: 0.5;
    }
  `,
  host: { '(window:resize)': 'showWhatIsTyped()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RootComponent {
  protected readonly isLoggedIn = toSignal(inject(LoginSubject));
  protected readonly showWhatIsTyped = showWhatIsTyped;

  constructor() {
    void inOwnPiece(() => {
      inject(PageFollower).start();
      inject(PhoneEvents).follow();
    });
  }

  /** The menu keeps the focus until it has closed, and gives it to nobody. */
  protected leaveMenu(): void {
    setTimeout(() => {
      const screen = document.querySelector<HTMLElement>('oxel-activity-loader');
      if (screen) focusScreen(screen);
    });
  }
}
