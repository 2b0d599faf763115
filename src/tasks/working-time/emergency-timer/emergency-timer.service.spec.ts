import { TestBed } from '@angular/core/testing';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { PopoverController } from '../../../platform/overlays/popover-controller';
import { FileLogService } from '../../../storage/log/file-log.service';
import { EmergencyTimerService } from './emergency-timer.service';

const failure = 'emergency_timer_alert_sent_failure_message';

it.each([
  ['at once', 0, undefined, [failure]],
  ['when the time is up', 15, { countdownFinished: true }, [failure]],
  ['not at all when it is cancelled', 15, { countdownFinished: false }, []],
])('admits that no alert was sent: %s', async (_, seconds, data, told) => {
  const alert = vi.fn();
  const popover = { present: vi.fn(), onDidDismiss: async () => ({ data }) };
  const create = vi.fn(async () => popover);
  const log = { writeLogError: vi.fn(), writeLogMessage: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertService, useValue: { alert } },
      { provide: PopoverController, useValue: { create } },
      { provide: FileLogService, useValue: log },
    ],
  });
  const emergency = TestBed.inject(EmergencyTimerService);
  const press = () => emergency.sendEmergencyWithExpirationWarning(seconds);
  await Promise.all([press(), press()]);
  expect(create).toHaveBeenCalledTimes(seconds ? 1 : 0);
  expect(alert.mock.calls.flat()).toEqual(told);
  expect(log.writeLogError).toHaveBeenCalledTimes(told.length);
});
