import { TestBed } from '@angular/core/testing';
import { LocalizationService } from '../localisation/localization.service';
import { FloatingMenuController } from './floating-menu.controller';

it('opens one menu at a time and tells what is chosen in it', async () => {
  const open = vi.fn();
  customElements.define(
    'oxel-floating-menu',
    Object.assign(
      class extends HTMLElement {
        open = open;
      },
    ),
  );
  const localization = { translate: (key: string) => key };
  TestBed.configureTestingModule({ providers: [{ provide: LocalizationService, useValue: localization }] });
  const controller = TestBed.inject(FloatingMenuController);
  const [onItem, onOpenChange] = [vi.fn(), vi.fn()];
  const button = { id: 1, icon: 'cafe', label: 'Break', kind: 'break1' };
  const menus = () => [...document.querySelectorAll('oxel-floating-menu')];

  controller.show([], onItem, onOpenChange);
  controller.show([button], onItem, onOpenChange);
  const [menu, ...others] = menus();
  expect(others).toEqual([]);
  await vi.waitFor(() => expect(open).toHaveBeenCalled());

  menu.dispatchEvent(new CustomEvent('floatingMenuOpen', { detail: false }));
  menu.dispatchEvent(new CustomEvent('floatingMenuItemClick', { detail: button }));
  expect(onOpenChange).toHaveBeenCalledWith(false);
  expect(onItem).toHaveBeenCalledWith(button);

  controller.close();
  expect(menus()).toEqual([]);
});
