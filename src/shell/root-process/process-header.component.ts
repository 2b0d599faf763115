import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonMenuToggle } from '@ionic/angular/ion-menu-toggle';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { PopoverController } from '../../platform/overlays/popover-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import type { HeaderMenuButton } from '../../widgets/header/header-buttons';
import { HeaderService } from '../../widgets/header/header.service';
import { MenuPopoverComponent } from '../../widgets/header/menu-popover.component';

/** The bar over the current step: the way to the menu, its title and the buttons that its screen put there. */
@Component({
  selector: 'oxel-process-header',
  imports: [IonHeader, IonMenuToggle, IonToolbar, TranslocoPipe],
  templateUrl: './process-header.component.html',
  styleUrl: './process-header.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProcessHeaderComponent {
  private readonly headerService = inject(HeaderService);
  private readonly localization = inject(LocalizationService);
  private readonly popovers = inject(PopoverController);

  readonly isCancelable = input(false);
  readonly cancelClick = output();

  protected readonly title = toSignal(this.headerService.getTitle());
  protected readonly buttons = toSignal(this.headerService.getActionButtons());

  protected press(id: string, state?: boolean): void {
    this.headerService.triggerActionButtonEvent(id, state);
  }

  protected async openMenu({ label, list }: HeaderMenuButton, event: Event): Promise<void> {
    const popover = await this.popovers.create({
      component: MenuPopoverComponent,
      componentProps: { list },
      cssClass: 'popover-menu-block',
      event,
      htmlAttributes: { role: 'dialog', 'aria-label': this.localization.translate(label) },
    });
    await popover.present();
  }
}
