/*
 * Drives the service timer with a faked clock and checks the times it leaves in the bookings, the
 * floating message and the requests of the service report. Each test begins at noon with the
 * application started on a fresh disk of drafts. Calling start again within a test builds the
 * application anew on the same disk, which is how a restart or a new login is played.
 */
import { TestBed } from '@angular/core/testing';
import type { SCService, SCService2Call } from '../../../../core/entities/entity-types';
import { TaskTrial } from '../../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { DraftDisk } from '../../../../storage/drafts/draft-disk.fixture';
import { ApplyWorkerChange } from '../../../../state/entities/entities.actions';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import type { RequestQueueItem } from '../../../../sync/queue/request-queue-item';
import { readAnswer } from '../../../../sync/transport/qv-response';
import { ServiceDurationService } from '../duration/service-duration.service';
import { BookingAnswers } from '../booking-answers';
import { RegisterServiceService } from '../register-service.service';
import { ServiceTimerService } from './service-timer.service';

const noon = new Date(2024, 2, 5, 12);
/**
 * A booking has this as its Stop while its time is running.
 */
const epoch = new Date(0);
const timed: SCService = { NR: 6, Id: 'P-01', Name: 'Fault finding', ReportDurationConfig: 3 };
const booked: SCService2Call = {
  NR: -1,
  TaskNr: 17,
  ServiceNr: 6,
  PlannedAmount: 1,
  Start: epoch,
  Stop: epoch,
};

/**
 * Takes the place of the duration question, so no popover opens; only the overnight test gives it
 * answers.
 */
const ask = vi.fn<ServiceDurationService['ask']>();

let disk: DraftDisk;
let trial: TaskTrial;
let timer: ServiceTimerService;

/** Opens the application with what the device has kept. */
async function start(...bookings: SCService2Call[]): Promise<void> {
  // The confirmation is answered with yes throughout, so a tap on the message goes straight on to
  // ending the timer.
  trial = new TaskTrial(
    { provide: AlertService, useValue: { yesNo: async () => true } },
    { provide: ServiceDurationService, useValue: { ask } },
    disk.provider,
  );
  trial.reach();
  const Task = [{ Nr: 17, Id: 'C-17' }];
  // The records are handed over as copies, so that the constants above stay the same for the next
  // test.
  await trial.receive({
    Task,
    SCService: [{ ...timed }],
    SCService2Call: bookings.map((one) => ({ ...one })),
  });
  // The timer comes last because init looks for a running booking among the records that were just
  // received.
  timer = TestBed.inject(ServiceTimerService);
  timer.init();
}

beforeEach(async () => {
  // Only the date and the intervals stand under the test's control. Timeouts stay real, so awaited
  // code that uses them goes on without the clock being moved.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: noon });
  disk = new DraftDisk();
  await start(booked);
});

afterEach(() => {
  // Ends the ticking and takes the floating message out of the document, where the next test would
  // otherwise find it.
  timer.forget();
  vi.useRealTimers();
});

const booking = (nr = -1) => trial.record('SCService2Call', nr);
const pass = (seconds: number) => vi.advanceTimersByTime(seconds * 1000);
const bar = () => document.querySelector<HTMLElement & { text: string }>('oxel-floating-message');
const startTimer = (nr = -1) => timer.startServiceTimer(booking(nr)!, timed);

/**
 * Plays the server's answer to the registration of booking -1, after which the record is known
 * under the given number.
 */
function bookedByServerAs(BookingNr: number): void {
  const request = { ws: 'MobileRegisterService', localChanges: { SCService2Call: { '-1': {} } } };
  const answer = { MobileRegisterServiceResponse: { MobileRegisterServiceResult: 0, BookingNr } };
  TestBed.inject(BookingAnswers).handle({
    request: request as unknown as RequestQueueItem,
    response: readAnswer('MobileRegisterService', 200, answer),
  });
}

it('adds one timing to the other, and reports them as one booking', async () => {
  startTimer();
  pass(60);
  expect(bar()?.text).toBe('service_list_timer_duration 1 global_time_minutes_abbrev');
  await timer.handleFloatingMessageClick();
  expect(bar()).toBeNull();
  startTimer();
  pass(125);
  await timer.handleFloatingMessageClick();
  // The first timing gives 60 seconds and the second 125, together 185. Start and Stop are those
  // of the second timing alone: 12:01:00 to 12:03:05.
  expect(booking()).toMatchObject({
    DurationSeconds: 185,
    Start: new Date(noon.getTime() + 60_000),
    Stop: new Date(noon.getTime() + 185_000),
  });
  await trial.run(RegisterServiceService);
  expect(trial.sent.map(({ request }) => request)).toMatchObject([{ Amount: 1, Duration: 185 }]);
});

it('ends with the report of its call', async () => {
  startTimer();
  pass(60);
  // Nobody taps the message here; the report itself has to stop the timer before it reads the
  // booking, or the 60 seconds would be lacking.
  await trial.run(RegisterServiceService);
  expect(trial.sent.map(({ request }) => request)).toMatchObject([{ Duration: 60, End: new Date() }]);
  expect([bar(), trial.isFinished]).toEqual([null, true]);
});

it('follows its booking to the number that the server gives it', () => {
  startTimer();
  pass(60);
  // The number changes in the middle of the timing: the 60 seconds before and the 65 after must
  // end up in 5001, and the vanished -1 mustn't count as taken away.
  bookedByServerAs(5001);
  expect(booking()).toBeNull();
  pass(65);
  timer.stopServiceTimer();
  expect(booking(5001)).toMatchObject({ DurationSeconds: 125, Stop: new Date() });
});

it.each(['running', 'stopped'])('a synchronisation doesn’t overwrite a time that is %s', async (state) => {
  startTimer();
  bookedByServerAs(5001);
  pass(30);
  if (state === 'stopped') timer.stopServiceTimer();
  const before = booking(5001);
  // The server's record has no times. Those measured here must win over them, while its
  // ActualAmount is taken over.
  const ofServer = { ...booked, NR: 5001, ActualAmount: 1, DurationSeconds: 0, Start: null, Stop: null };
  await trial.receive({ SCService2Call: [ofServer] });
  expect(booking(5001)).toMatchObject({ ...before, ActualAmount: 1 });
});

it('goes on after a restart, with the time while the application was closed', async () => {
  startTimer();
  pass(60);
  const kept = booking()!;
  timer.forget();
  vi.setSystemTime(noon.getTime() + 600_000);
  // The record arrives without its times, so only the kept draft can tell that the timer runs.
  // From 12:00 to 12:10 makes 600 seconds, of which 540 passed while the application was closed.
  await start({ ...kept, Start: epoch, Stop: epoch });
  expect(bar()?.text).toContain('10 global_time_minutes_abbrev');
  timer.stopServiceTimer();
  expect(booking()?.DurationSeconds).toBe(600);
});

it('goes on after a logout, which has emptied the device', async () => {
  await start();
  TestBed.inject(EntityDataService).draftNew('SCService2Call', [booked], [['Task', 17]]);
  startTimer();
  pass(60);
  timer.forget();
  // No booking is received this time; both the drafted booking and its start have to come from the
  // disk, and the seconds add up to 60 and 60.
  await start();
  pass(60);
  timer.stopServiceTimer();
  expect(booking()).toMatchObject({ PlannedAmount: 1, DurationSeconds: 120 });
});

it('ends also when the clock of the phone was set back meanwhile', () => {
  startTimer();
  // Now is 11:58, before the start at 12:00. Stop is then set to 12:00 as well, and with both
  // equal the booking no longer counts as running.
  vi.setSystemTime(noon.getTime() - 120_000);
  timer.stopServiceTimer();
  expect(timer.getActiveServiceTimer([{ SCService2Call: booking()!, SCService: timed }])).toBeNull();
});

it('measures one service at a time', () => {
  trial.hold('SCService2Call', { ...booked, NR: -2 });
  startTimer(-1);
  // This second start has no effect, which is why -2 still has no duration at the end.
  startTimer(-2);
  pass(5);
  timer.stopServiceTimer();
  expect([booking(-1)?.DurationSeconds, booking(-2)?.DurationSeconds]).toEqual([5, undefined]);
});

it('asks how long it took when it was forgotten overnight, until it is told', async () => {
  startTimer();
  // 16.5 hours after noon it is 4:30 on the next day. The first question goes unanswered and the
  // timer runs on; the second answer, 2400 seconds, sets the stop to 12:40.
  pass(16.5 * 3600);
  ask
    .mockResolvedValueOnce(undefined)
    .mockResolvedValueOnce({ ReportDurationConfig: 1, DurationInSeconds: 2400 });
  expect([await timer.handleFloatingMessageClick(), booking()?.Stop]).toEqual([false, epoch]);
  expect(await timer.handleFloatingMessageClick()).toBe(true);
  expect(booking()).toMatchObject({
    DurationSeconds: 2400,
    Start: noon,
    Stop: new Date(noon.getTime() + 2_400_000),
  });
});

it.each([
  ['call', { Task: { deletedKeys: [17] } }],
  ['call with its services', { Task: { deletedKeys: [17] }, SCService2Call: { deletedKeys: [5] } }],
])('ends with its %s, and lets that of the next call be measured', async (_, changes) => {
  await trial.receive({
    Task: [{ Nr: 18 }],
    SCService2Call: [5, 6].map((NR) => ({ ...booked, NR, TaskNr: NR + 12 })),
  });
  startTimer(5);
  pass(60);
  trial.engine.store.dispatch(new ApplyWorkerChange(changes));
  expect(bar()).toBeNull();
  startTimer(6);
  pass(30);
  timer.stopServiceTimer();
  expect(booking(6)?.DurationSeconds).toBe(30);
});
