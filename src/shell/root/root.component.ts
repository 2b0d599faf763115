import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonApp } from '@ionic/angular/ion-app';
import { IonMenu } from '@ionic/angular/ion-menu';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonSplitPane } from '@ionic/angular/ion-split-pane';
import { TranslocoPipe } from '@jsverse/transloco';
import { MissingFiles } from '../../platform/device/missing-files';
import { focusPage, focusScreenIfLost } from '../../platform/focus/focus-screen';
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
  imports: [
    IonApp,
    IonMenu,
    IonRouterOutlet,
    IonSplitPane,
    RequestIndicatorComponent,
    SideMenuComponent,
    TranslocoPipe,
  ],
  template: `
    <ion-app>
      <ion-split-pane contentId="main-content">
        @defer (when isLoggedIn()) {
          <ion-menu
            class="split-pane-side"
            contentId="main-content"
            type="push"
            [attr.aria-label]="'menu_processes' | transloco"
            (ionDidClose)="focusScreenIfLost()"
          >
            <oxel-side-menu />
          </ion-menu>
        }
        <ion-router-outlet id="main-content" [swipeGesture]="false" (stackDidChange)="focusPage()" />
      </ion-split-pane>
      @defer (when isLoggedIn()) {
        <oxel-request-indicator />
      }
      @if (areFilesAwaited()) {
        <p role="alert">{{ 'global_connection_error' | transloco }}</p>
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

    /* Below the header and the steps of a call: the ways to other screens stay free. */
    p {
      position: fixed;
      inset: calc(var(--ion-safe-area-top, 0px) + 116px) var(--size-L) auto;
      z-index: 1000;
      margin: 0;
      padding: 12px var(--size-L);
      border: 1px solid var(--color-gray-300);
      border-top: 3px solid var(--ion-color-warning);
      border-radius: var(--look-radius-notice);
      background: var(--look-paper);
    }
  `,
  host: { '(window:resize)': 'showWhatIsTyped()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RootComponent {
  protected readonly isLoggedIn = toSignal(inject(LoginSubject));
  protected readonly areFilesAwaited = inject(MissingFiles).areAwaited;
  protected readonly showWhatIsTyped = showWhatIsTyped;
  protected readonly focusPage = focusPage;
  protected readonly focusScreenIfLost = focusScreenIfLost;

  constructor() {
    void inOwnPiece(() => {
      inject(PageFollower).start();
      inject(PhoneEvents).follow();
    });
  }
}
