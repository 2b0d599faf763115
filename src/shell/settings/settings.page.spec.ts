import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngxs/store';
import { of } from 'rxjs';
import { DeviceService } from '../../platform/device/device.service';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { ModalController } from '../../platform/overlays/modal-controller';
import { LaunchNavigatorBridge } from '../../platform/plugins/launch-navigator/launch-navigator-bridge';
import { AppState } from '../../state/app/app.state';
import { FileLogService } from '../../storage/log/file-log.service';
import { SettingsPage } from './settings.page';

it('offers what can be set also on a device that tells neither its apps nor its number', async () => {
  const silent = () => Promise.reject(new Error('not implemented'));
  const provide = (token: unknown, useValue: object) => ({ provide: token, useValue });
  const errors: unknown[] = [];
  TestBed.overrideComponent(SettingsPage, {
    set: {
      imports: [],
      template:
        '@for (setting of settings(); track setting.testId) {{{ setting.label }} }{{ deviceId.value() }}',
    },
  });
  TestBed.configureTestingModule({
    providers: [
      provideStore([AppState]),
      provide(AlertService, {}),
      provide(DeviceService, { getDeviceId: silent }),
      provide(LaunchNavigatorBridge, { availableApps: silent }),
      provide(ModalController, {}),
      provide(LocalizationService, { translationChanged: of('en'), translate: (key: string) => key }),
      provide(FileLogService, { writeLogError: (error: unknown) => errors.push(error) }),
    ],
  });
  const page = TestBed.createComponent(SettingsPage);
  await page.whenStable();
  expect(page.nativeElement.textContent.trim().split(' ')).toEqual([
    'settings_page_label_locale',
    'settings_page_label_picture_quality',
    'settings_page_label_distance_unit',
  ]);
  expect(errors).toHaveLength(2);
});
