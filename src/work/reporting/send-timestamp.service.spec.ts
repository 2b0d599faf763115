import { TestBed } from '@angular/core/testing';
import { addHours } from 'date-fns';
import type { TourData } from '../../core/entities/entity-types';
import { DateTimePickerService } from '../../platform/date-time-picker/date-time-picker.service';
import { SetActive } from '../../state/entities/entities.actions';
import { selectLastReport } from '../../state/app/app.selectors';
import { OfficeMidnightService } from '../../sync/data/office-midnight.service';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { SendTimestampService } from './send-timestamp.service';

/** The status holds several flags at once. */
type TourFields = Omit<TourData, 'Status'> & { readonly Status: number };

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
    trial.reach({ Type: '5' }).engine.store.dispatch(new SetActive('TourData', 7));
    await trial.run(SendTimestampService);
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

  it('ends what runs right before the work, with the same time, and not before its begin', async () => {
    const at = (hours: number, minutes = 0) => new Date(2024, 2, 4, hours, minutes);
    trial.hold('TourData', {
      Nr: 7,
      Date: yesterday,
      Status: 80,
      Break3Status: 5,
      Break3: 930,
    } as TourFields);
    trial.hold('Engineer', { Nr: 5, Id: 'R17' });
    trial.hold('Interruption', { NR: 900, State: 5, Start: at(16, 10) });
    trial
      .reach({ Type: '5' })
      .engine.store.dispatch([new SetActive('TourData', 7), new SetActive('Interruption', 900)]);
    await trial.run(SendTimestampService);

    expect(pickDateTime).toHaveBeenCalledWith(expect.objectContaining({ min: at(16, 10) }));
    expect(trial.sent.map(({ request }) => request)).toMatchObject([
      { Type: 4, TimeStamp: picked, TourNr: 7 },
      { FunctionCode: 101, Nr: 900, Timestamp: picked, Duration: 20 },
      { Type: 5, TimeStamp: picked, TourNr: 7 },
    ]);
    expect(trial.record('TourData', 7)).toMatchObject({ Status: 48, Break3Status: 6, Break3Minutes: 60 });
    expect(trial.record('Interruption', 900)).toMatchObject({ State: 6, Duration: 20 });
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
