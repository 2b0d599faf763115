import { TestBed } from '@angular/core/testing';
import { addDays, startOfToday } from 'date-fns';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { DateTimePickerService } from '../../platform/date-time-picker/date-time-picker.service';
import { TimestampService } from './timestamp.service';

it.each([
  ['asks when a call of yesterday was worked on', -1, -1],
  ['takes a call that was put off until tomorrow as worked on today', 1, 0],
])('%s', async (_, dayOfCall, reportedDay) => {
  const optionalPickDateTime = vi.fn(async (day: Date) => day);
  const trial = new TaskTrial({ provide: DateTimePickerService, useValue: { optionalPickDateTime } });
  trial.hold('TourData', { Nr: 7, Date: startOfToday() }).reach();
  const call = { Nr: 17, TourNr: 7, TourDate: addDays(startOfToday(), dayOfCall) };
  const timestamp = await TestBed.inject(TimestampService).getCallTimestamp(call, '');
  expect(timestamp.toDateString()).toBe(addDays(startOfToday(), reportedDay).toDateString());
});
