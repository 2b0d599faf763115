/*
 * Runs the service report for call 17 with service 3 and checks which requests are sent, which
 * local changes go with them and what stays planned. Bookings are held as records and altered
 * through the unsent bookings; the outcome of a run is read from the trial's list of sent
 * requests.
 */
import { TestBed } from '@angular/core/testing';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { Drafts } from '../../../storage/drafts/drafts';
import { RecordDrafts } from '../../../sync/data/record-drafts';
import { UnsentBookingsService } from './bookings/unsent-bookings.service';
import { RegisterServiceService } from './register-service.service';

describe('RegisterServiceService', () => {
  const start = new Date(2024, 2, 5, 9);
  const booking = { NR: -1, TaskNr: 17, ServiceNr: 3, PlannedAmount: 2, DurationSeconds: 600, Start: start };
  let trial: TaskTrial;

  function bookOn(ReportDurationConfig: number): void {
    trial = new TaskTrial().hold('Task', { Nr: 17, Id: 'C-17' });
    trial.hold('SCService', { NR: 3, Id: 'S3', ReportDurationConfig });
    // Booking 5 has nothing planned, so the single request expected below also shows that an
    // amount of 0 isn't reported.
    trial.hold('SCService2Call', booking, { ...booking, NR: 5, PlannedAmount: 0 }).reach();
  }

  // Under setting 0 the request has no times at all; under 1 it takes the 600 seconds and the
  // start from the booking.
  it.each([
    [0, {}],
    [1, { Duration: 600, Start: start }],
  ])('reports what was planned as done (duration setting %i)', async (setting, duration) => {
    bookOn(setting);
    await trial.run(RegisterServiceService);
    expect(trial.sent).toHaveLength(1);
    const [{ request, localChanges }] = trial.sent;
    const service = { CallNr: 17, CallID: 'C-17', ServiceNr: 3, ServiceID: 'S3', Amount: 2 };
    // toEqual overlooks keys that are undefined, so End, for which this booking has no Stop,
    // needn't be listed.
    expect({ ...request }).toEqual({ ...service, ...duration });
    expect(localChanges).toEqual({ SCService2Call: { '-1': { ActualAmount: 2 } } });
    expect(trial.record('SCService2Call', -1)?.ActualAmount).toBe(2);
  });

  it('lets a planned service begin with the arrival that there was, though nobody saw it since', async () => {
    bookOn(2);
    await TestBed.inject(Drafts).ready;
    trial.hold('SCService2Call', { ...booking, DurationSeconds: 0, Start: new Date(0) });
    const bookings = TestBed.inject(UnsentBookingsService);
    const booked = {
      SCService2Call: trial.record('SCService2Call', -1)!,
      SCService: trial.record('SCService', 3)!,
    };
    bookings.plan(booked, { Nr: 17, TourArrival: start });
    expect(trial.record('SCService2Call', -1)?.Start).toEqual(start);

    const Start = new Date(2024, 2, 5, 9, 12);
    // The arrival moves from 9:00 to 9:12 after the planning, and the run has to plan anew to send
    // the later one.
    trial.hold('Task', { Nr: 17, Id: 'C-17', TourArrival: Start });
    await trial.run(RegisterServiceService);
    expect(trial.sent.map(({ request }) => request)).toMatchObject([{ Amount: 2, Start }]);
    expect(bookings.isPlanned(-1)).toBe(false);
  });

  it.each([
    ['beside what was planned', 2],
    ['in its place, too', 3],
  ])('reports a corrected amount once, where the server stores it %s', async (_, PlannedAmount) => {
    const report = async () => {
      await trial.reach().run(RegisterServiceService);
      // Emptying the list lets each report see only the request of its own run; without one it
      // returns undefined.
      const [sent] = trial.sent.splice(0);
      if (sent) TestBed.inject(RecordDrafts).handOver(sent.localChanges!);
      return sent && { ...sent.request };
    };
    const enter = (amount: number) =>
      TestBed.inject(UnsentBookingsService).change(-1, { PlannedAmount: amount });
    bookOn(0);
    await TestBed.inject(Drafts).ready;
    enter(3);
    expect(await report()).toMatchObject({ Amount: 3 });
    expect(await report()).toBeUndefined();

    // The record now has 3 as done. With nothing entered since, the run stays silent; entering 2
    // makes it report again.
    trial.hold('SCService2Call', { ...booking, PlannedAmount, ActualAmount: 3 });
    expect(await report()).toBeUndefined();
    enter(2);
    expect(await report()).toMatchObject({ Amount: 2 });
  });
});
