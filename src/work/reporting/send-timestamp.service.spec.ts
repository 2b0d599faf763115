import { TestBed } from '@angular/core/testing';
import { addHours } from 'date-fns';
import { DateTimePickerService } from '../../platform/date-time-picker/date-time-picker.service';
import { SetActive } from '../../state/entities/entities.actions';
import { selectLastReport } from '../../state/app/app.selectors';
import { OfficeMidnightService } from '../../sync/data/office-midnight.service';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { SendTimestampService } from './send-timestamp.service';

describe('SendTimestampService', () => {
  const picked = new Date(2024, 2, 4, 16, 30);
  const yesterday = new Date(2024, 2, 4);
  const pickDateTime = vi.fn(async () => picked);
  let trial: TaskTrial;

  beforeEach(() => {
    // The phone is one hour further east.
    const officeMidnight = { of: async (day: Date) => addHours(day, 1) };
    trial = new TaskTrial(
      { provide: DateTimePickerService, useValue: { pickDateTime } },
      { provide: OfficeMidnightService, useValue: officeMidnight },
    );
    trial.hold('TourData', { Nr: 7, Date: yesterday, Status: 16, DayTrip: 1 });
  });

  it('reports the end of work at the time that the technician gives', async () => {
    trial.engine.store.dispatch(new SetActive('TourData', 7));
    await trial.reach({ Type: '5' }).run(SendTimestampService);
    expect(pickDateTime).toHaveBeenCalledWith(expect.objectContaining({ min: yesterday, showTitle: true }));
    expect({ ...trial.sent[0].request }).toEqual({
      Mandator: 0,
      Sender: { UserID: 'R17', Platform: 0, DeviceID: 'device-1' },
      TimeStamp: picked,
      TourDate: addHours(yesterday, 1),
      Type: 5,
      Shift: 1,
      TourNr: 7,
    });
    expect(trial.sent[0].localChanges).toEqual({ TourData: { 7: { Status: 48 } } });
    expect(trial.record('TourData', 7)?.Status).toBe(48);
    const last = trial.engine.store.selectSnapshot(selectLastReport);
    expect([last, trial.isFinished]).toEqual([picked, true]);
  });

  it('reports for a screen too, at a given time and for any tour', async () => {
    const given = new Date(2024, 2, 4, 12);
    pickDateTime.mockClear();
    trial.reach();
    const timestamp = await TestBed.inject(SendTimestampService).sendTimestamp(1, '', 'lunch', 7, given);
    expect([timestamp, pickDateTime.mock.calls]).toEqual([given, []]);
    expect(trial.sent[0].request).toMatchObject({ Type: 1, Reason: 'lunch', TimeStamp: given });
  });

  it('waits without a tour', async () => {
    await expect(trial.reach().run(SendTimestampService)).rejects.toThrow('SendTimestamp: tour not found');
    expect(trial.isFinished).toBe(false);
  });
});
