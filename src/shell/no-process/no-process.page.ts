import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonMenuToggle } from '@ionic/angular/ion-menu-toggle';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { MenuController } from '@ionic/angular/menu-controller';
import { TranslocoPipe } from '@jsverse/transloco';

/** Nothing is being worked on: the side menu, from which work starts, opens over it each time. */
@Component({
  selector: 'oxel-no-process',
  imports: [IonContent, IonHeader, IonMenuToggle, IonToolbar, TranslocoPipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-menu-toggle slot="start" data-test-id="rootProcessMenuButton">
          <oxel-button [attr.aria-label]="'menu_processes' | transloco">
            <oxel-icon slot="icon-only" name="menu" />
          </oxel-button>
        </ion-menu-toggle>
        <oxel-title>{{ 'global_label_no_process_active' | transloco }}</oxel-title>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <p>{{ 'global_label_no_process_active' | transloco }}</p>
    </ion-content>
  `,
  styles: `
    ion-content {
      --background: var(--look-ground);
    }

    p {
      display: flex;
      align-items: center;
      justify-content: center;
      min-height: 100%;
      margin: 0;
      padding: var(--size-L);
      font: var(--look-type-subheading);
      text-align: center;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoProcessPage {
  private readonly menus = inject(MenuController);

  async ionViewDidEnter(): Promise<void> {
    const [menu] = await this.menus.getMenus();
    await menu?.open();
  }
}
