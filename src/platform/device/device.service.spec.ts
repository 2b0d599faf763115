import { TestBed } from '@angular/core/testing';
import { FileLogService } from '../../storage/log/file-log.service';
import { ToastNotificationService } from '../dialogs/toast-notification.service';
import { DeviceService } from './device.service';

describe('DeviceService', () => {
  const log = { writeLogMessage: vi.fn(), writeLogError: vi.fn() };
  const showToast = vi.fn();
  const writeText = vi.fn();
  let device: DeviceService;

  beforeEach(() => {
    vi.clearAllMocks();
    Object.defineProperty(navigator, 'clipboard', { value: { writeText }, configurable: true });
    TestBed.configureTestingModule({
      providers: [
        { provide: FileLogService, useValue: log },
        { provide: ToastNotificationService, useValue: { showToast } },
      ],
    });
    device = TestBed.inject(DeviceService);
  });

  it('knows whether there is a network, and writes down each change', async () => {
    const states: boolean[] = [];
    device.disconnected.subscribe((isDisconnected) => states.push(isDisconnected));
    await vi.waitFor(() => {
      dispatchEvent(new Event('offline'));
      expect(states.at(-1)).toBe(true);
    });
    dispatchEvent(new Event('online'));
    expect(states.at(-1)).toBe(false);
    expect(log.writeLogMessage).toHaveBeenCalledWith(expect.stringMatching(/^Network status changed', {/));
  });

  it('tells that the device id was copied only when it was', async () => {
    writeText.mockRejectedValueOnce(new Error('not allowed'));
    expect(device.copyDeviceIdToClipboard('D 118')).toBe(false);
    await vi.waitFor(() => expect(log.writeLogError).toHaveBeenCalled());
    expect(showToast).not.toHaveBeenCalled();

    writeText.mockResolvedValueOnce(undefined);
    expect(device.copyDeviceIdToClipboard('D 118')).toBe(false);
    await vi.waitFor(() => expect(showToast).toHaveBeenCalled());
    expect(writeText).toHaveBeenLastCalledWith('D 118');
  });
});
