import { TestBed } from '@angular/core/testing';
import type { AlertButton } from '@ionic/angular';
import { BehaviorSubject } from 'rxjs';
import { DeviceService } from '../../platform/device/device.service';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { DeviceRefusals } from '../../sync/answers/device-refusals';
import { RequestQueue } from '../../sync/queue/request-queue';
import { DoLogoutService } from '../../tasks/device/connection/do-logout.service';
import { DeviceLockAlert } from './device-lock-alert';

describe('the alert of a locked device', () => {
  const alertWithButtons = vi.fn(
    async (_lines: string[], _buttons: AlertButton[], _dismissed: () => void) => undefined,
  );
  const yesNo = vi.fn(async () => false);
  const logout = { logout: vi.fn() };
  const queue = { countPending: vi.fn(async () => 0) };
  const device = { getDeviceId: async () => 'D118', copyDeviceIdToClipboard: vi.fn(() => false) };
  const isLocked = new BehaviorSubject(false);
  let lock: DeviceLockAlert;

  beforeEach(() => {
    vi.clearAllMocks();
    yesNo.mockReset();
    TestBed.configureTestingModule({
      providers: [
        { provide: AlertService, useValue: { alertWithButtons, yesNo } },
        { provide: DeviceService, useValue: device },
        { provide: DeviceRefusals, useValue: { follow: async () => undefined, isLocked } },
        { provide: DoLogoutService, useValue: logout },
        { provide: RequestQueue, useValue: queue },
        { provide: LocalizationService, useValue: { translate: (key: string) => key } },
      ],
    });
    lock = TestBed.inject(DeviceLockAlert);
  });

  const buttons = () => alertWithButtons.mock.lastCall![1];
  const dismiss = () => alertWithButtons.mock.lastCall![2]();
  const press = (text: string) => {
    const answer = buttons().find((button) => button.text === text)!.handler!({});
    if (answer !== false) dismiss();
    return answer;
  };

  it('opens once for all the requests that are refused, and lets work go on', async () => {
    await Promise.all([lock.performDeviceIdLock(false), lock.performDeviceIdLock(false)]);
    expect(alertWithButtons).toHaveBeenCalledOnce();
    expect(alertWithButtons.mock.lastCall![0]).toEqual([
      'global_device_locked',
      'settings_label_deviceid: D118',
    ]);
    expect(press('devicelocked_copy_deviceid')).toBe(false);

    press('global_label_button_ok');
    await lock.performDeviceIdLock(false);
    expect(alertWithButtons).toHaveBeenCalledOnce();
    expect(logout.logout).not.toHaveBeenCalled();
    await lock.performDeviceIdLock(true);
    expect(buttons().map(({ text }) => text)).toEqual([
      'devicelocked_copy_deviceid',
      'global_label_button_ok',
    ]);
  });

  it.each([
    ['at once when everything has been sent', 0, false, 1],
    ['after a yes when work is lost by it', 2, true, 1],
    ['not after a no', 2, false, 0],
  ])('logs out %s', async (_, pending, isAgreed, logouts) => {
    queue.countPending.mockResolvedValueOnce(pending);
    yesNo.mockResolvedValueOnce(isAgreed);
    await lock.performDeviceIdLock(false);
    press('menu_label_logout');
    await new Promise((resolve) => setTimeout(resolve));
    expect(yesNo).toHaveBeenCalledTimes(pending ? 1 : 0);
    expect(logout.logout.mock.calls).toEqual(Array(logouts).fill(['unsent']));
  });

  it('can’t be closed once the server itself refuses the device, also by a question before the logout', async () => {
    await lock.followRefusals();
    await lock.performDeviceIdLock(false);
    press('global_label_button_ok');
    isLocked.next(true);
    await lock.performDeviceIdLock(false);
    await vi.waitFor(() => expect(alertWithButtons).toHaveBeenCalledTimes(2));
    expect(buttons().map(({ text }) => text)).toEqual(['devicelocked_copy_deviceid', 'menu_label_logout']);
    queue.countPending.mockResolvedValueOnce(2);
    expect(press('menu_label_logout')).toBe(false);
    isLocked.next(false);
  });

  it('can open again when a logout has closed it', async () => {
    await lock.performDeviceIdLock(false);
    dismiss();
    await lock.performDeviceIdLock(true);
    expect(alertWithButtons).toHaveBeenCalledTimes(2);
  });

  it('can open again when it could not be shown', async () => {
    alertWithButtons.mockRejectedValueOnce(new Error('no network'));
    await expect(lock.performDeviceIdLock(false)).rejects.toThrow('no network');
    await lock.performDeviceIdLock(false);
    expect(alertWithButtons).toHaveBeenCalledTimes(2);
  });
});
