import { TestBed } from '@angular/core/testing';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import type { DateTimePickerOptions } from '../../platform/date-time-picker/date-time-picker-options';
import { DateTimePickerService } from '../../platform/date-time-picker/date-time-picker.service';
import { selectLastReport } from '../../state/app/app.selectors';
import { TimestampService } from './timestamp.service';

const now = new Date(2024, 2, 5, 12);

beforeEach(() => vi.useFakeTimers({ now, toFake: ['Date'] }));
afterEach(() => vi.useRealTimers());

it.each([
  ['asks when a call of yesterday was worked on', 4, new Date(2024, 2, 4)],
  ['takes a call that was put off until tomorrow as worked on now', 6, now],
])('%s', async (_, dayOfCall, reported) => {
  const pickDateTime = vi.fn(async ({ min }: DateTimePickerOptions) => min);
  const trial = new TaskTrial({ provide: DateTimePickerService, useValue: { pickDateTime } });
  trial.hold('TourData', { Nr: 7, Date: new Date(2024, 2, 5) }).reach();
  const call = { Nr: 17, TourNr: 7, TourDate: new Date(2024, 2, dayOfCall) };
  expect(await TestBed.inject(TimestampService).getCallTimestamp(call, '')).toEqual(reported);
  expect(trial.engine.store.selectSnapshot(selectLastReport)).toEqual(reported);
});
