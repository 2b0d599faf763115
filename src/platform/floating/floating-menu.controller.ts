import { inject, Injectable } from '@angular/core';
import { focusScreen, focusScreenIfLost } from '../focus/focus-screen';
import { LocalizationService } from '../localisation/localization.service';
import { putOverPages } from './put-over-pages';

export interface FloatingMenuButton {
  readonly id: number | string;
  readonly icon: string;
  /** Shown as it is. */
  readonly label: string;
  /** Without one the buttons take their places by their order. */
  readonly position?: 'north' | 'north-west' | 'north-east' | 'east' | 'west';
}

type FloatingMenuElement = HTMLElement & { open(): Promise<void> };

/** A menu in reach of the thumb, over whatever screen is showing. */
@Injectable({ providedIn: 'root' })
export class FloatingMenuController {
  private readonly localization = inject(LocalizationService);
  private menu?: FloatingMenuElement;

  /** Opens it at once. A tap on a button first closes the menu and then tells the button. */
  show<Button extends FloatingMenuButton>(
    buttons: readonly Button[],
    onItem: (button: Button) => void,
    onOpenChange: (isOpen: boolean) => void,
  ): void {
    this.close();
    const menu = document.createElement('oxel-floating-menu') as FloatingMenuElement;
    // It is never seen closed: its main button closes it.
    const spokenLabel = this.localization.translate('common_close');
    Object.assign(menu, { icon: 'pause', buttons, spokenLabel, hide: false });
    menu.addEventListener('floatingMenuItemClick', (event) => {
      const button = (event as CustomEvent<Button | undefined>).detail;
      if (button) onItem(button);
    });
    menu.addEventListener('floatingMenuOpen', (event) =>
      onOpenChange((event as CustomEvent<boolean>).detail),
    );
    this.menu = putOverPages(menu);
    void customElements
      .whenDefined('oxel-floating-menu')
      .then(() => menu.open())
      .then(() => focusScreen());
  }

  close(): void {
    this.menu?.remove();
    this.menu = undefined;
    focusScreenIfLost();
  }
}
