import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  ElementRef,
  inject,
} from '@angular/core';
import { MenuController } from '@ionic/angular/menu-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import { firstValueFrom, fromEvent, merge } from 'rxjs';
import { OxelEnvironmentToken } from '../../platform/environment/environment.token';
import { selectApp } from '../../state/app/app.selectors';
import { selectLastUserActivity } from '../../state/oxel/activity.selectors';
import { ContinueProcess, StartProcess } from '../../state/oxel/oxel-engine.actions';
import {
  selectInstances,
  selectIsDayBeneath,
  selectLineAtHand,
  selectRootElements,
} from '../../state/oxel/oxel.selectors';
import { DoLogoutService } from '../../tasks/device/connection/do-logout.service';
import { RequestQueueCounterComponent } from '../../widgets/request-queue/request-queue-counter.component';
import { LivePreviewService } from '../live-preview/live-preview.service';
import { type SideMenuItem, sideMenuItems } from './side-menu-items';

/** The lines of work that the technician can turn to, and what concerns the device and the login. */
@Component({
  selector: 'oxel-side-menu',
  imports: [RequestQueueCounterComponent, TranslocoPipe],
  templateUrl: './side-menu.component.html',
  styleUrl: './side-menu.component.css',
  host: { '(document:ionWillOpen)': 'showStart()' },
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SideMenuComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly store = inject(Store);
  private readonly menus = inject(MenuController);
  private readonly navigation = inject(NavController);
  private readonly doLogout = inject(DoLogoutService);

  protected readonly isLivePreviewEnabled = inject(OxelEnvironmentToken).isLivePreviewBuild;
  protected readonly isLivePreviewActive = this.store.selectSignal(selectApp.isLivePreviewActive);
  private readonly livePreview = inject(LivePreviewService);

  private readonly instances = this.store.selectSignal(selectInstances);
  private readonly rootElements = this.store.selectSignal(selectRootElements);
  private readonly lineAtHand = this.store.selectSignal(selectLineAtHand);
  private readonly lastUserActivity = this.store.selectSignal(selectLastUserActivity());

  protected readonly items = computed(
    () => sideMenuItems(this.instances(), this.rootElements(), this.lineAtHand(), this.lastUserActivity()),
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );

  /** What belongs to a line of work is seen as soon as the line is there. */
  protected readonly openItems = computed(() => new Set(this.items().map(({ id }) => id)), {
    equal: (one, other) => [...one].join() === [...other].join(),
  });

  constructor() {
    const isDayBeneath = this.store.selectSignal(selectIsDayBeneath);
    // What is urgent would come behind it.
    effect(() => void (isDayBeneath() && this.closeMenu()));
  }

  /** What is needed in a hurry stands first. */
  protected showStart(): void {
    for (const area of [this.element, this.element.querySelector('.entries')!]) area.scrollTop = 0;
  }

  protected handleDetailsClick(item: SideMenuItem): void {
    if (!item.active) this.turnTo(item);
    void this.closeMenu();
    // Beside a wide page the menu stays open: the work would change unseen behind the settings.
    void this.navigation.navigateRoot('/root-process');
  }

  protected openSettings(): void {
    void this.closeMenu();
    void this.navigation.navigateForward('/settings');
  }

  protected logout(): void {
    void this.closeMenu();
    void this.doLogout.logout();
  }

  protected showWebsocketServerUrlAlert(): void {
    void this.closeMenu();
    void this.livePreview.showWebsocketServerUrlAlert();
  }

  protected stopLivePreview(): void {
    void this.closeMenu();
    void this.livePreview.disconnectLivePreview();
  }

  private turnTo(item: SideMenuItem): void {
    const { parallelProcessesToActivate } = item;
    this.store.dispatch(
      item.startNewProcess
        ? new StartProcess({
            id: item.containerId,
            startEventId: item.id,
            parentGuid: item.parentActivityGuid,
            parallelProcessesToActivate,
          })
        : new ContinueProcess({ guid: parallelProcessesToActivate[0].guid, parallelProcessesToActivate }),
    );
  }

  /** A menu that is still opening takes no notice: it closes as soon as it stands open. */
  private async closeMenu(): Promise<void> {
    const menu = await this.menus.get();
    // Beside a wide page, or closed already by the logout: to wait for its opening would close the next one.
    if (!menu?.classList.contains('show-menu')) return;
    // Listened for before the question: it may stand open by the time of the answer.
    const settled = firstValueFrom(merge(fromEvent(menu, 'ionDidOpen'), fromEvent(menu, 'ionDidClose')));
    if (await menu.close()) return;
    await settled;
    await menu.close();
  }
}
