import { TestBed } from '@angular/core/testing';
import { noop } from '../../core/utility/functions/functions';
import { DeviceService } from '../../platform/device/device.service';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import { DeviceLock } from '../../sync/answers/device-lock';
import { AuthService } from '../../sync/authentication/auth.service';
import { LoginService } from '../../sync/authentication/login.service';
import { WorkflowLoadResult } from '../../sync/authentication/workflow-loading';
import { LoginProcedure } from './login-procedure';

const settings = { url: 'https://old' };
const stored = new Map<string, unknown>();
const cleared: boolean[] = [];
let isPasswordRight = false;

function start(): void {
  const provide = (token: unknown, useValue: object) => ({ provide: token, useValue });
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provide(AppSettingsService, settings),
      provide(EncryptedSettings, {
        read: async (name: string) => stored.get(name),
        keep: async (name: string, value: unknown) => stored.set(name, value),
      }),
      provide(AuthService, {
        login: async ({ url }: { url: string }) => {
          settings.url = url;
          return { success: isPasswordRight, httpStatus: 200 };
        },
      }),
      provide(LoginService, {
        login: async ({ resetMasterData }: { resetMasterData: boolean }) => {
          cleared.push(resetMasterData);
          return { success: true, response: WorkflowLoadResult.WorkflowLoaded };
        },
      }),
      provide(DeviceService, { getDeviceId: async () => 'device' }),
      provide(DeviceLock, { performDeviceIdLock: noop }),
      provide(ToastNotificationService, { showToast: async () => {} }),
    ],
  });
}

it('leaves the records of the old server behind, also when nobody gets in at the new one before a restart', async () => {
  const logIn = (serverUrl: string) =>
    TestBed.inject(LoginProcedure).logIn({ userName: 'R17', password: 'demo', serverUrl });
  start();
  await logIn('https://new');
  start();
  isPasswordRight = true;
  await logIn('https://new');
  await logIn('https://new');
  expect(cleared).toEqual([true, false]);

  // Whoever comes back from a server that never let him in finds his own records.
  isPasswordRight = false;
  await logIn('https://mistyped');
  isPasswordRight = true;
  await logIn('https://new');
  expect(cleared).toEqual([true, false, false]);
});
