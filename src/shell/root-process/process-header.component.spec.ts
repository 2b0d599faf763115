import { provideZonelessChangeDetection, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { PopoverOptions } from '@ionic/angular';
import { PopoverController } from '../../platform/overlays/popover-controller';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { provideStore } from '@ngxs/store';
import { of } from 'rxjs';
import { LocalizationService } from '../../platform/localisation/localization.service';
import type { HeaderMenuButton } from '../../widgets/header/header-buttons';
import { HeaderService } from '../../widgets/header/header.service';
import { ProcessHeaderComponent } from './process-header.component';

it('a menu in the header opens, and its screen hears what was chosen', async () => {
  const list = [{ label: 'call_list_view_day', value: 'day', icon: 'today-outline' }];
  const button: HeaderMenuButton = {
    type: 'menu',
    id: 'view',
    label: 'View',
    iconName: 'calendar-outline',
    list,
  };
  const triggerActionButtonEvent = vi.fn();
  const create = vi.fn(async (_options: PopoverOptions) => ({ present: async () => undefined }));
  TestBed.configureTestingModule({
    imports: [TranslocoTestingModule.forRoot({ langs: {} })],
    providers: [
      provideZonelessChangeDetection(),
      provideStore([]),
      { provide: PopoverController, useValue: { create } },
      { provide: LocalizationService, useValue: { translate: (key: string) => key } },
      {
        provide: HeaderService,
        useValue: { getTitle: () => of(''), getActionButtons: () => of([button]), triggerActionButtonEvent },
      },
    ],
  });
  const header = TestBed.createComponent(ProcessHeaderComponent);
  await header.whenStable();
  (header.nativeElement as HTMLElement).querySelector<HTMLElement>('[data-test-id=view]')!.click();
  const { component, componentProps } = create.mock.lastCall![0];

  const menu = TestBed.createComponent(component as Type<unknown>);
  for (const [name, value] of Object.entries(componentProps!)) menu.componentRef.setInput(name, value);
  await menu.whenStable();
  const shown = (menu.nativeElement as HTMLElement).querySelector('oxel-context-menu')!;
  const [option] = (shown as unknown as { options: object[] }).options;
  expect(option).toMatchObject({ label: 'call_list_view_day' });
  shown.dispatchEvent(new CustomEvent('kvxContextMenuSelection', { detail: { option } }));
  expect(triggerActionButtonEvent).toHaveBeenCalledWith('day');
});
