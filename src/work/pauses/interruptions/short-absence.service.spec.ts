/*
 * Drives ShortAbsenceService through a PauseTrial and compares three traces of each step: the
 * stored record, the messages sent and the text of the bar. The clock stands at noon unless a test
 * moves it, and forms are answered by priming the mocked ask before the call that opens them.
 * Calling forget and then init plays a restart, because forget takes the bar away but leaves the
 * remembered number in place.
 */
import { TestBed } from '@angular/core/testing';
import type { Interruption } from '../../../core/entities/entity-types';
import { SetActiveResource } from '../../../state/app/app.actions';
import { CreateOrReplace, Remove, SetActive, Update } from '../../../state/entities/entities.actions';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import { minutesLater, noon, PauseTrial, stopClockAt } from '../pause-trial.fixture';
import { Drafts } from '../../../storage/drafts/drafts';
import type { BreakRequest } from '../../../sync/messages/working-time/break';
import { SendTimestampService } from '../../reporting/send-timestamp.service';
import type { ShortAbsenceModalResult } from './short-absence-form';
import { ShortAbsenceService } from './short-absence.service';

/**
 * Months count from 0, so this is 5 March.
 */
const today = new Date(2024, 2, 5);
/**
 * Planned for 14:00 while the clock stands at noon, so a start has to move Start. Its TourId is
 * what lets takeUp accept it.
 */
const planned: Interruption = {
  NR: 900,
  TourId: 7,
  Date: today,
  Start: new Date(2024, 2, 5, 14),
  Duration: 45,
  State: 2,
  Text: 'Valves',
  tagestour: 1,
  InterruptionTypeNr: 8,
};
/**
 * With confirmation false the service creates a record. Tests that change one set nr and
 * confirmation to true.
 */
const entered: ShortAbsenceModalResult = {
  nr: 0,
  timeStamp: noon,
  duration: 20,
  text: 'Bank',
  interruptionTypeNo: 8,
  confirmation: false,
};

let trial: PauseTrial;
let absences: ShortAbsenceService;

const messages = () => trial.sent.map(({ request }) => ({ ...(request as BreakRequest) }));
const record = (nr: number) => trial.record('Interruption', nr);
/**
 * The answer is primed before the form is asked for. The optional tuple lets a test leave the
 * options out, so that the service's own default applies.
 */
const enter = (result: Partial<ShortAbsenceModalResult>, ...options: [object?]) => {
  trial.modals.ask.mockResolvedValueOnce({ ...entered, ...result });
  return absences.showShortAbsenceInputModal(...options);
};

beforeEach(() => {
  stopClockAt(noon);
  trial = new PauseTrial();
  trial.hold('InterruptionType', { Nr: 8, Name: 'Store' });
  // 901 has type 0, which no held InterruptionType matches, so the bar has to fall back to the
  // general label.
  trial.hold('Interruption', planned, { ...planned, NR: 901, InterruptionTypeNr: 0 });
  absences = TestBed.inject(ShortAbsenceService);
  // Comes after the records are held, since init looks for a running one just once.
  absences.init();
});
afterEach(() => {
  absences.forget();
  vi.useRealTimers();
});

it('gives new ones numbers of their own until the server does', async () => {
  await enter({});
  await enter({ text: 'Post' });
  expect([record(-1)?.Text, record(-2)?.Text]).toEqual(['Bank', 'Post']);
  // The ID is random, so only its length is checked here; the message must then repeat the same
  // value.
  const { ID } = record(-1)!;
  expect(ID).toHaveLength(36);
  expect(record(-1)).toMatchObject({
    Date: today,
    Start: noon,
    Duration: 20,
    State: 5,
    tagestour: 1,
    EngineerNr: 5,
  });
  const sender = { FMExtId: 'R17', FMId: 5 };
  const created = {
    FunctionCode: 1,
    Nr: 0,
    ID,
    Shift: 1,
    ...sender,
    Begin: noon,
    Duration: 20,
    Text: 'Bank',
    Type: 8,
  };
  expect(messages()[0]).toEqual(created);
  expect(trial.sent[0].localChanges).toEqual({ Interruption: { '-1': record(-1) } });
});

it('moves a planned one and leaves it planned, also after a restart', async () => {
  const later = new Date(2024, 2, 6, 9);
  // The confirmation flag of the answer selects the update. isUpdate only goes to the form, which
  // is mocked here.
  await enter({ nr: 900, timeStamp: later, confirmation: true }, { interruption: planned, isUpdate: true });
  expect(record(900)).toMatchObject({ State: 2, Date: new Date(2024, 2, 6), Start: later, Duration: 20 });
  expect(messages()).toMatchObject([{ FunctionCode: 2, Nr: 900, Begin: later }]);
  // An update never starts the clock, so no number was remembered and init finds nothing to show.
  absences.init();
  expect(trial.bar).toBeNull();
});

it('counts the one that runs, over a restart too, and reports its end once', async () => {
  await absences.startShortAbsence(planned);
  expect(record(900)).toMatchObject({ State: 5, Start: noon });
  // The planned begin of 14:00 gives way to the moment of the start.
  expect(messages()).toEqual([{ FunctionCode: 100, Nr: 900, Shift: 1, Timestamp: noon, Begin: noon }]);

  // Another one that the server calls running is none of this device's.
  trial.hold('Interruption', { ...planned, NR: 800, State: 5 });
  absences.forget();
  expect(trial.bar).toBeNull();
  absences.init();
  minutesLater(25);
  // The text is only written on a tick of the second timer, and the tick seen here falls one
  // second past the 25 minutes.
  expect(trial.bar).toBe('Store - common_since 25 global_time_minutes_abbrev 1 global_time_seconds_abbrev');

  await trial.endByBar();
  // The measured 25 minutes replace the planned 45.
  expect(messages()[1]).toMatchObject({ FunctionCode: 101, Nr: 900, FMId: 5, Duration: 25 });
  expect(record(900)).toMatchObject({ State: 6, Duration: 25, Text: 'Valves', InterruptionTypeNr: 8 });
  // The bar goes only after the report has been awaited, hence the wait.
  await vi.waitFor(() => expect(trial.bar).toBeNull());
  // The end has cleared both the active id and the draft, so a restart shows no bar and sends no
  // third message.
  absences.init();
  expect([trial.bar, trial.sent.length]).toEqual([null, 2]);
});

it('takes up one that was begun, not one that was only entered', async () => {
  await enter({ timeStamp: new Date(2024, 2, 5, 16) });
  // It has its number, but the office's plan hasn't come yet.
  trial.hold('Interruption', { ...record(-1)!, NR: 902 });
  // State 5 alone isn't enough, as a record entered here has it from the beginning. takeUp also
  // asks for a TourId.
  absences.takeUp(record(902)!);
  expect(trial.bar).toBeNull();
  absences.takeUp({ ...planned, State: 5, Start: noon });
  expect(trial.bar).toContain('Store - ');
});

it('goes on after a logout for the same technician alone', async () => {
  await TestBed.inject(Drafts).ready;
  await absences.startShortAbsence(planned);
  const logInAs = (resource: string) => {
    // Without the active id, init has only the number in the drafts to go by, and that is found
    // just for the resource that kept it.
    trial.engine.store.dispatch([new SetActive('Interruption', null), new SetActiveResource(resource)]);
    absences.init();
    return trial.bar;
  };
  absences.forget();
  // S17 logs in first, which also shows that a login by somebody else doesn't wipe the number kept
  // for R17.
  expect([logInAs('S17'), logInAs('R17')]).toEqual([null, expect.stringContaining('Store')]);
});

it('is over when the office has ended it', async () => {
  await absences.startShortAbsence(planned);
  minutesLater(25);
  trial.engine.store.dispatch(new Update('Interruption', 900, { State: 6, Duration: 20 }));
  // The service hears of the change through betweenActions, so it gets a turn before the bar is
  // looked at.
  await Promise.resolve();
  expect(trial.bar).toBeNull();
  absences.init();
  // Only the start was sent: an end that came from the office isn't reported back.
  expect([trial.bar, trial.sent.length]).toEqual([null, 1]);
});

it('is asked for when it was forgotten overnight', async () => {
  await absences.startShortAbsence(planned);
  vi.setSystemTime(new Date(2024, 2, 6, 8));
  const confirmed = { ...entered, nr: 900, duration: 45, confirmation: true };
  // The first form is left without an answer, the second one is confirmed.
  trial.modals.ask.mockResolvedValueOnce(undefined).mockResolvedValueOnce(confirmed);
  // It must lie on the new day. Otherwise startShortAbsence would open the entry form and use up
  // the first answer there.
  const another = { ...record(901)!, Date: new Date(2024, 2, 6), Start: new Date(2024, 2, 6, 9) };
  await absences.startShortAbsence(another);
  // Unanswered, the old absence keeps running, and the new one must not start beside it.
  expect([trial.sent.length, trial.bar]).toEqual([1, expect.stringContaining('Store')]);
  await trial.endByBar();
  // The end goes out as 102 with the 45 minutes confirmed, not as 101 with the twenty hours since
  // noon.
  expect(messages()[1]).toMatchObject({ FunctionCode: 102, Nr: 900, Begin: noon, Duration: 45 });
  await vi.waitFor(() => expect(trial.bar).toBeNull());
});

it('is asked for at the end of the next day at work, too, and never lasts until then', async () => {
  await absences.startShortAbsence(planned);
  vi.setSystemTime(new Date(2024, 2, 6, 16, 30));
  // The new tour makes 6 March the working day, so the begin on 5 March counts as forgotten.
  trial.hold('TourData', { Nr: 8, Date: new Date(2024, 2, 6), DayTrip: 1 });
  trial.engine.store.dispatch(new SetActive('TourData', 8));
  const confirmed = { ...entered, nr: 900, duration: 45, confirmation: true };
  trial.modals.ask.mockResolvedValueOnce(undefined).mockResolvedValueOnce(confirmed);
  const endWork = () => TestBed.inject(SendTimestampService).sendTimestamp(5, '');

  await endWork();
  // Leaving the form doesn't hold up the end of work: its timestamp is sent, and the absence runs
  // on.
  expect([messages().slice(1), trial.bar]).toMatchObject([[{ Type: 5 }], expect.stringContaining('Store')]);
  await endWork();
  // Once confirmed, the end of the absence goes out before the timestamp.
  expect(messages().slice(2)).toMatchObject([{ FunctionCode: 102, Nr: 900, Duration: 45 }, { Type: 5 }]);
  expect(trial.bar).toBeNull();
});

it('leaves the clock alone when another one is confirmed', async () => {
  await absences.startShortAbsence(planned);
  trial.modals.ask.mockResolvedValue({ ...entered, nr: 901, confirmation: true });
  await absences.showShortAbsenceConfirmationModal(record(901)!, 0, null);
  expect(messages()[1]).toMatchObject({
    FunctionCode: 102,
    Nr: 901,
    Begin: noon,
    Duration: 20,
    Type: 8,
    Text: 'Bank',
  });
  expect(record(901)).toMatchObject({ State: 6, Text: 'Bank' });
  // 900 still counts from noon, because stopTimer ignores any number but that of the running one.
  minutesLater(5);
  expect(trial.bar).toContain('Store - common_since 5');
});

it('ends the one that runs before another one starts', async () => {
  await absences.startShortAbsence(planned);
  await absences.startShortAbsence(record(901)!);
  // The end of 900 must come between the two starts, or two absences would overlap.
  expect(messages().map(({ FunctionCode, Nr }) => [FunctionCode, Nr])).toEqual([
    [100, 900],
    [101, 900],
    [100, 901],
  ]);
  expect([record(900)?.State, record(901)?.State, trial.bar]).toEqual([
    6,
    5,
    expect.stringContaining('global_label_absenceduringtheday -'),
  ]);
});

it('enters one of another day anew', async () => {
  const yesterday = { ...planned, Date: new Date(2024, 2, 4) };
  trial.modals.ask.mockResolvedValue(undefined);
  await absences.startShortAbsence(yesterday);
  // Without isUpdate the form makes a new interruption like yesterday's instead of changing that
  // one.
  expect(trial.modals.ask).toHaveBeenCalledWith(expect.anything(), { interruption: yesterday });
  expect([trial.sent, trial.bar]).toEqual([[], null]);
});

it('deletes one when that is meant', async () => {
  await absences.showShortAbsenceConfirmationModal(planned, 0, null);
  // The form is mocked, so the callback it would call is taken from the inputs passed to ask.
  const [, { deleteClicked }] = trial.modals.ask.mock.lastCall!;
  trial.alerts.yesNo.mockResolvedValueOnce(false);
  // Array elements are evaluated in order, so the record is read after the click has been handled.
  // Only the first question is answered with no.
  expect([await deleteClicked(900), record(900)]).toEqual([false, planned]);
  expect([await deleteClicked(900), record(900)]).toEqual([true, null]);
  expect(messages()).toEqual([{ FunctionCode: 0, Nr: 900 }]);
  // Until the server knows, its synchronisations would bring it back.
  expect(trial.sent[0].localChanges).toEqual({ Interruption: { 900: null } });
});

it('says so when an entry can’t be reported, and keeps none', async () => {
  // Both the creation and the update look up the engineer before they write, so each fails with
  // the records unchanged.
  trial.engine.store.dispatch([new Remove('Engineer', [5]), new CreateOrReplace('Engineer', [])]);
  await enter({});
  await enter({ nr: 900, confirmation: true });
  expect(trial.alerts.alert.mock.calls).toEqual(Array(2).fill(['interday_absence_failure_upsert_failed']));
  expect(trial.engine.store.selectSnapshot(selectEntityList('Interruption')).map(({ Text }) => Text)).toEqual(
    ['Valves', 'Valves'],
  );
  expect(trial.engine.log).toContain('short absence | Error: engineer not found');
});
