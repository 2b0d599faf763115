import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ToastController } from '@ionic/angular/toast-controller';
import { LocalizationService, type TextWithParameters } from '../localisation/localization.service';
import { LoadingSpinnerService } from './loading-spinner.service';
import { ToastNotificationService } from './toast-notification.service';

it('toasts and spinners draw no markup but that of the catalogue', async () => {
  const overlay = { present: async () => undefined, onDidDismiss: async () => ({}) };
  const create = vi.fn(async (_options: { message: string }) => overlay);
  const translate = ({ Name }: TextWithParameters) => `Added:<br>${Name}`;
  TestBed.configureTestingModule({
    providers: [
      { provide: LoadingController, useValue: { create } },
      { provide: LocalizationService, useValue: { translate } },
      { provide: ToastController, useValue: { create } },
    ],
  });
  const toasts = TestBed.inject(ToastNotificationService);

  await toasts.showToast({ key: 'added', Name: '<b>a.png' });
  await toasts.showToast('<b>typed', { noTranslation: true });
  await TestBed.inject(LoadingSpinnerService).showLoadingSpinner({ key: 'added', Name: 'R&D' });

  const messages = create.mock.calls.map(([{ message }]) => message);
  expect(messages).toEqual(['Added:<br>&lt;b&gt;a.png', '&lt;b&gt;typed', 'Added:<br>R&amp;D']);
});

it('a toast goes at a tap: what it covers is wanted', async () => {
  const toast = { present: async () => undefined, dismiss: vi.fn(), onclick: () => undefined };
  TestBed.configureTestingModule({
    providers: [
      { provide: LocalizationService, useValue: {} },
      { provide: ToastController, useValue: { create: async () => toast } },
    ],
  });
  await TestBed.inject(ToastNotificationService).showToast('saved', { noTranslation: true });
  toast.onclick();
  expect(toast.dismiss).toHaveBeenCalled();
});
