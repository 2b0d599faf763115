/*
 * Checks which request goes out for the remaining time of a call, and that none goes out when
 * there is nothing to report. The trial holds one tour and one task, and the date picker is
 * replaced by one that returns a fixed time. Both tests go through a shared helper that makes the
 * report and returns what was sent.
 */
import { TestBed } from '@angular/core/testing';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { DateTimePickerService } from '../../../platform/date-time-picker/date-time-picker.service';
import { RemainingTimeService } from './remaining-time.service';

const yesterday = new Date(2024, 2, 4);
const picked = new Date(2024, 2, 4, 16, 30);
const pickDateTime = vi.fn(async () => picked);

async function report(minutes: number, callNr = 17) {
  const trial = new TaskTrial({ provide: DateTimePickerService, useValue: { pickDateTime } });
  trial
    .hold('TourData', { Nr: 7 })
    .hold('Task', { Nr: 17, TourNr: 7, Status: 5, TourDate: yesterday })
    .reach();
  await TestBed.inject(RemainingTimeService).reportRemainingWorkTime('', callNr, minutes);
  // Stands in the helper so that each case also proves the task untouched: its status stays 5
  // although the request carries state 12.
  expect(trial.record('Task', 17)?.Status).toBe(5);
  return trial.sent;
}

it('tells how much longer the call will take, and changes nothing on the device', async () => {
  const Sender = { UserID: 'R17', Platform: 0, DeviceID: 'device-1' };
  const [{ request, localChanges }] = await report(90);
  expect({ ...request }).toEqual({ Sender, CallNr: 17, State: 12, Timestamp: picked, Duration: 90 });
  expect(localChanges).toBeUndefined();
  expect(pickDateTime).toHaveBeenCalledWith(expect.objectContaining({ min: yesterday }));
});

// Zero minutes fail the test for more than 0, and call 18 is not among the held tasks, where there
// is only 17.
it.each([
  ['no time', 0, 17],
  ['a call that is gone', 90, 18],
])('has nothing to tell of %s', async (_, minutes, call) => {
  expect(await report(minutes, call)).toEqual([]);
});
