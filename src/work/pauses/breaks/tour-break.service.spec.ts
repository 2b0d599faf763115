/*
 * Runs `TourBreakService` against a trial store with a stopped clock, and checks three things: the
 * reports that were sent, the tour's record and the pause bar. A test mostly starts with `begin`,
 * which puts tour 7 into a new trial and starts the service; it then moves the clock and taps,
 * runs a workflow step or changes the record. Since the service derives the running break from the
 * record, many tests change only that and wait for the bar to follow. In the records here a
 * pausing tour has status 80, and 16 once the break is over.
 */
import { TestBed } from '@angular/core/testing';
import { formatWithLocale } from '../../../core/dates/date-texts';
import type { TourData } from '../../../core/entities/entity-types';
import { Remove, SetActive, Update } from '../../../state/entities/entities.actions';
import { SendTimestampService } from '../../reporting/send-timestamp.service';
import { BreakType } from '../break-type';
import { minutesLater, noon, PauseTrial, stopClockAt, type TourFields } from '../pause-trial.fixture';
import { toBreakButton } from './break-buttons';
import { TourBreakService } from './tour-break.service';

let trial: PauseTrial;
let breaks: TourBreakService;

/**
 * The translation returns its key, so expectations can name keys instead of texts.
 */
const button = (type: BreakType) => toBreakButton(type, (key) => key);
const tour = () => trial.record('TourData', 7) as TourFields;
/**
 * Reduces each sent request to type, time and tour number, in the order of sending. Most tests
 * compare the whole list, so a report too many fails them as well as a missing one.
 */
const reports = () =>
  trial.sent.map(({ request }) => {
    const { Type, TimeStamp, TourNr } = request as unknown as Record<'Type' | 'TourNr', number> & {
      TimeStamp: Date;
    };
    return [Type, TimeStamp, TourNr] as const;
  });
const types = () => reports().map(([type]) => type);

/**
 * The record has to be complete before `init`, which follows the store at once and may show a bar
 * or ask a question straight away.
 */
function begin(record: TourFields = {}): void {
  trial = new PauseTrial(record);
  breaks = TestBed.inject(TourBreakService);
  breaks.init();
}

beforeEach(() => stopClockAt(noon));
// `forget` ends the subscription and closes the bar, so that neither reaches into the next test.
afterEach(() => {
  breaks.forget();
  vi.useRealTimers();
});

// Columns: the kind, then the report types of its begin and its end. The same number picks the
// fields, so kind 3 is checked in `Break3Status` and `Break3Minutes`.
it.each([
  [BreakType.Break, 1, 2],
  [BreakType.Absence, 6, 7],
  [BreakType.Jam, 3, 4],
] as const)('reports begin and end of kind %i once', async (type, beginType, endType) => {
  begin();
  trial.alerts.prompt.mockResolvedValue('Dentist');
  await breaks.selectBreak(button(type));
  expect(tour().Status).toBe(80);
  minutesLater(2);
  expect(trial.bar).toBe(
    `global_label_pause${type} common_since 2 global_time_minutes_abbrev 1 global_time_seconds_abbrev`,
  );
  await trial.endByBar();
  await vi.waitFor(() => expect(trial.bar).toBeNull());
  expect(types()).toEqual([beginType, endType]);
  expect(trial.toasts).not.toHaveBeenCalled();
  expect(tour()).toMatchObject({ Status: 16, [`Break${type}Status`]: 6, [`Break${type}Minutes`]: 2 });
});

// A prompt that rejects without an error counts as cancelled and gives null, which stops the
// break. An empty text is still an answer: `selectBreak` compares with null, so the absence begins
// without a reason.
it('asks for the reason of a general absence, and lets it be', async () => {
  begin();
  trial.alerts.prompt.mockRejectedValue(undefined);
  await breaks.selectBreak(button(BreakType.Absence));
  expect([types(), trial.bar]).toEqual([[], null]);
  trial.alerts.prompt.mockResolvedValue('');
  await breaks.selectBreak(button(BreakType.Absence));
  expect(types()).toEqual([6]);
});

// The tour is checked before the kind, so an interruption doesn't get as far as its own form
// either.
it.each([BreakType.Break, BreakType.Interruption])('tells that kind %i needs a tour', async (type) => {
  begin();
  trial.engine.store.dispatch(new SetActive('TourData', null));
  await breaks.selectBreak(button(type));
  expect(trial.alerts.alert).toHaveBeenCalledWith('callprocess_taskerror_no_tour_available');
  expect([types(), trial.modals.ask.mock.calls]).toEqual([[], []]);
});

// `startBreak` skips the check in `selectBreak` and relies on the one in `beginBreak`.
it('tells that a planned break needs a tour, too', async () => {
  begin();
  trial.engine.store.dispatch(new SetActive('TourData', null));
  await breaks.startBreak(BreakType.Break);
  expect(trial.alerts.alert).toHaveBeenCalledWith('callprocess_taskerror_no_tour_available');
  expect(types()).toEqual([]);
});

// The clock stands still between begin and tap, so the break is 0 minutes long. Refusing one
// question is enough to keep it: no end is sent and the bar stays.
it('warns of a very short break, and goes on when that is not meant', async () => {
  begin();
  await breaks.startBreak(BreakType.Break);
  trial.alerts.yesNo.mockResolvedValueOnce(false);
  document.querySelector('oxel-floating-message')!.dispatchEvent(new CustomEvent('floatingMessageClick'));
  await vi.waitFor(() =>
    expect(trial.alerts.yesNo.mock.lastCall?.[0]).toBe('calllist_stop_active_break1_message'),
  );
  expect(trial.toasts).toHaveBeenCalledWith('tourprocess_minbreakduration_alert', { color: 'warning' });
  expect([types(), trial.bar]).toEqual([[1], expect.stringContaining('pause1')]);
});

it('ends the break that runs before another one begins', async () => {
  begin({ Break1: 720, Break1Minutes: 30 });
  await breaks.startBreak(BreakType.Break);
  minutesLater(10);
  // Two taps at once stand for a double tap. `inTurn` lets the second begin after the first has
  // changed the tour, and the jam is reported a single time.
  await Promise.all([breaks.selectBreak(button(BreakType.Jam)), breaks.selectBreak(button(BreakType.Jam))]);
  expect(types()).toEqual([1, 2, 3]);
  // The 30 planned minutes give way to the 10 that the break really took.
  expect(tour()).toMatchObject({ Status: 80, Break1Status: 6, Break1Minutes: 10, Break3Status: 5 });
  expect(document.querySelectorAll('oxel-floating-message')).toHaveLength(1);
});

describe('a step of the workflow', () => {
  // Runs a timestamp step as the workflow would, past the menu and `selectBreak`. The service
  // takes part through the callback that `init` sets on `SendTimestampService`.
  const report = async (Type: number) => {
    trial.reach({ Type }).engine.store.dispatch(new SetActive('TourData', 7));
    await trial.run(SendTimestampService);
    expect(trial.isFinished).toBe(true);
  };

  // Columns: title, kind that runs, type that the step reports, all types sent, fields of the
  // tour, part of the bar's text. In the first row the jam begins at 12:00 and the step comes at
  // 12:10, so 4 goes out before 1 and the jam lasts 10 minutes. The second, fourth and last rows
  // are the cases of `isKnownAlready`: the begin of a break that runs, or the end of one that
  // doesn't.
  it.each<[string, BreakType | null, number, readonly number[], TourFields, string | null]>([
    ['begins a break in place of the jam that runs', BreakType.Jam, 1, [3, 4, 1], { Status: 80 }, 'pause1'],
    ['begins no break a second time', BreakType.Break, 1, [1], { Status: 80 }, 'pause1'],
    ['ends a break', BreakType.Break, 2, [1, 2], { Status: 16, Break1Minutes: 10 }, null],
    ['ends no break that is over', null, 2, [], { Status: 16 }, null],
    ['leaves a jam alone when a break is over', BreakType.Jam, 2, [3], { Status: 80 }, 'pause3'],
  ])('%s', async (_, running, type, told, fields, bar) => {
    begin();
    if (running) await breaks.selectBreak(button(running));
    minutesLater(10);
    await report(type);
    minutesLater(1);
    expect([types(), tour()]).toEqual([told, expect.objectContaining(fields)]);
    expect(trial.bar).toEqual(bar && expect.stringContaining(bar));
    if (told.includes(4)) expect(tour()).toMatchObject({ Break3Status: 6, Break3Minutes: 10 });
  });

  // The jam began at noon on 5 March and the step comes at 8:00 on the 6th. The answer of 30
  // minutes ends the jam at 12:30 on its own day, and the new break begins at the present time.
  it('asks when a break of yesterday has ended before it begins another one', async () => {
    begin();
    await breaks.selectBreak(button(BreakType.Jam));
    vi.setSystemTime(new Date(2024, 2, 6, 8));
    trial.modals.ask.mockResolvedValue({ timestamp: noon, duration: 30 });
    trial.pickTime.mockResolvedValue(new Date());
    await report(1);
    expect(reports()).toEqual([
      [3, noon, 7],
      [4, new Date(2024, 2, 5, 12, 30), 7],
      [1, new Date(), 7],
    ]);
  });
});

describe('after a restart', () => {
  // 705 is the minute of the day, 11 × 60 + 45, so the break began at 11:45, 15 minutes before the
  // stopped clock.
  const running: TourFields = {
    Status: 80,
    Break1Status: 5,
    Break1: 705,
    Break1Start: 705,
    Break1Minutes: 30,
  };

  // With `Break1Start` at 0 the begin falls back to `Break1`, here the same 705. When two kinds
  // are marked as running, the order of `kinds` decides and the break comes before the jam. In the
  // last row `Break1Status` still says running, but a tour that isn't paused has no running break.
  it.each<[string, TourFields, string | null]>([
    ['goes on', running, 'global_label_pause1 common_since 15 global_time_minutes_abbrev'],
    [
      'began as planned where nothing else is said',
      { ...running, Break1Start: 0 },
      expect.stringContaining(' 15 '),
    ],
    ['takes the first kind', { ...running, Break3Status: 5 }, expect.stringContaining('pause1')],
    ['may have begun before work', { ...running, Status: 64 }, expect.stringContaining('pause1')],
    ['has none while the tour does not pause', { ...running, Status: 16 }, null],
  ])('%s, and reports nothing', async (_, record, bar) => {
    begin(record);
    await Promise.resolve();
    await vi.waitFor(() => expect(trial.bar).toEqual(bar));
    expect(types()).toEqual([]);
  });

  it('finds it once the workflow has chosen the tour, as after a login', async () => {
    begin(running);
    // Drops what `begin` has found already. The second `init` then meets no active tour, and the
    // later choice of tour 7 has to bring the bar.
    breaks.forget();
    trial.engine.store.dispatch(new SetActive('TourData', null));
    breaks.init();
    expect(trial.bar).toBeNull();
    trial.engine.store.dispatch(new SetActive('TourData', 7));
    await vi.waitFor(() => expect(trial.bar).toContain('15'));
  });

  it('knows its begin, though the office has written it by a clock one hour ahead', async () => {
    begin();
    await breaks.startBreak(BreakType.Break);
    // 780 is 13:00, while the phone reported 12:00. The minutes past the hour agree and the times
    // are less than 12 hours apart, so `getBegin` keeps the phone's time.
    trial.engine.store.dispatch(new Update('TourData', 7, { Break1: 780, Break1Start: 780 }));
    minutesLater(20);
    // Needed to have the begin read again: `followTours` leaves a shown break alone while its tour
    // and kind stay the same.
    breaks.init();
    await vi.waitFor(() => expect(trial.bar).toContain('since 20'));
    await trial.endByBar();
    const [, [, end]] = reports();
    expect(formatWithLocale(end, 'HH:mm')).toBe('12:20');
  });

  it('ends it by the phone’s clock also when another one begins', async () => {
    begin();
    await breaks.startBreak(BreakType.Break);
    trial.engine.store.dispatch(new Update('TourData', 7, { Break1: 780, Break1Start: 780 }));
    minutesLater(20);
    await breaks.startBreak(BreakType.Jam);
    expect(reports().map(([, time]) => formatWithLocale(time, 'HH:mm'))).toEqual(['12:00', '12:20', '12:20']);
  });

  // Here no report was sent from which to take the begin. At 12:20 the recorded 13:00 lies 40
  // minutes ahead, which is rounded up to one hour and subtracted: the break began at 12:00, 20
  // minutes ago.
  it('knows its hour after a logout, too', async () => {
    // The office writes 13:00.
    begin({ ...running, Break1: 780, Break1Start: 780 });
    minutesLater(20);
    breaks.init();
    await vi.waitFor(() => expect(trial.bar).toContain('since 20'));
  });

  it.each([
    ['what the technician says', { timestamp: noon, duration: 20 }, 20],
    ['a minute when he goes back', undefined, 1],
  ])('only ends a break of yesterday, after %s', async (_, answer, minutes) => {
    // Does without `begin`, because `init` already asks the question and the answer must be in
    // place by then.
    trial = new PauseTrial({ ...running, Date: new Date(2024, 2, 4) });
    trial.modals.ask.mockResolvedValue(answer);
    breaks = TestBed.inject(TourBreakService);
    breaks.init();
    const began = new Date(2024, 2, 4, 11, 45);
    // From 11:45 an answer of 20 minutes gives 12:05. Going back gives no length, so `endOf` takes
    // its default of one minute and the end is 11:46.
    await vi.waitFor(() => expect(reports()).toEqual([[2, new Date(+began + minutes * 60_000), 7]]));
    const shown = { timeStampDate: began, breakDuration: 30, isBegun: true };
    expect(trial.modals.ask).toHaveBeenCalledExactlyOnceWith(expect.anything(), shown);
    expect(tour()).toMatchObject({ Status: 16, Break1Status: 6, Break1Minutes: minutes });
    expect(trial.bar).toBeNull();
  });

  // `reportMissingEnd` asks again after the form closes whether its break is still the active one.
  // That compares objects, so the break found by a new `init` doesn't count as the old one, though
  // tour and kind are equal.
  it.each([
    ['is logged out meanwhile', () => breaks.forget()],
    ['logs in again meanwhile', () => breaks.init()],
  ])('reports no end for someone who %s', async (_, leave) => {
    trial = new PauseTrial({ ...running, Date: new Date(2024, 2, 4) });
    let close = (): void => undefined;
    // The first question stays open until `close` is called. Later ones stay open for good, so a
    // new login can't add an end of its own.
    trial.modals.ask
      .mockReturnValueOnce(new Promise<void>((resolve) => (close = resolve)))
      .mockReturnValue(new Promise(() => undefined));
    breaks = TestBed.inject(TourBreakService);
    breaks.init();
    await vi.waitFor(() => expect(trial.modals.ask).toHaveBeenCalled());
    leave();
    close();
    // Lets the steps that follow the closed question finish; without it the empty list would prove
    // nothing.
    await new Promise((resolve) => setTimeout(resolve));
    expect(types()).toEqual([]);
  });
});

describe('the tour’s record', () => {
  const ended: TourFields = { Status: 16, Break1Status: 6, Break1Minutes: 20 };

  // After the update no break is active, so the jam begins without another end going out before
  // it.
  it('tells when the office has ended the break: nothing more is reported', async () => {
    begin();
    await breaks.startBreak(BreakType.Break);
    minutesLater(60);
    trial.engine.store.dispatch(new Update('TourData', 7, ended as TourData));
    expect(trial.bar).toBeNull();
    await breaks.selectBreak(button(BreakType.Jam));
    expect(types()).toEqual([1, 3]);
  });

  // With its tour removed the break is no longer found and the bar closes. The new record's 700 is
  // 11:40, hence 20 minutes, and the end must carry number 8.
  it('tells so when the tour is replaced, too, and of the break in the new one', async () => {
    begin({ Status: 80, Break1Status: 5, Break1Start: 705 });
    await vi.waitFor(() => expect(trial.bar).toContain('15'));
    trial.engine.store.dispatch(new Remove('TourData', [7]));
    expect(trial.bar).toBeNull();
    const replacement = { Nr: 8, Date: new Date(2024, 2, 5), Status: 80, Break1Status: 5, Break1Start: 700 };
    trial.hold('TourData', replacement as TourData);
    trial.engine.store.dispatch(new SetActive('TourData', 8));
    await vi.waitFor(() => expect(trial.bar).toContain('20'));
    await trial.endByBar();
    expect(reports().map(([type, , tourNr]) => [type, tourNr])).toEqual([[2, 8]]);
  });
});

describe('a break that was forgotten overnight', () => {
  const begun = new Date(2024, 2, 5, 12);

  // The break begins at noon in a working day from 8:00 to 17:00. The clock then jumps to the next
  // morning without a change in the store, so the bar is still there.
  beforeEach(async () => {
    begin({ Begin: new Date(1970, 0, 1, 8), End: new Date(1970, 0, 1, 17) });
    await breaks.startBreak(BreakType.Break);
    vi.setSystemTime(new Date(2024, 2, 6, 8));
    trial.modals.ask.mockResolvedValue({ timestamp: begun, duration: 30 });
  });

  // `stopActiveBreak` checks the day at the tap and asks instead of ending the break now. Its
  // length is therefore 30 minutes and not 20 hours.
  it('is asked for when the bar is tapped in the morning', async () => {
    await trial.endByBar();
    expect(reports()[1]).toEqual([2, new Date(2024, 2, 5, 12, 30), 7]);
    await vi.waitFor(() => expect(trial.bar).toBeNull());
    expect(tour()).toMatchObject({ Status: 16, Break1Minutes: 30 });
  });

  // The old end has to go out first: both breaks share the fields of kind 1, and a begin for a
  // kind that still runs would change nothing. After the restart the begin is this morning's, so
  // no second question comes up.
  it('gives way to one of the same kind today, which goes on after a restart', async () => {
    const now = new Date();
    trial.pickTime.mockResolvedValue(now);
    await breaks.selectBreak(button(BreakType.Break));
    expect(reports().slice(1)).toEqual([
      [2, new Date(2024, 2, 5, 12, 30), 7],
      [1, now, 7],
    ]);
    breaks.init();
    minutesLater(10);
    expect(trial.bar).toContain('since 10');
    await trial.endByBar();
    expect(tour()).toMatchObject({ Status: 16, Break1Minutes: 10 });
    expect(trial.modals.ask).toHaveBeenCalledOnce();
  });
});

// The clock goes from 12:00 back to 10:00. The later of begin and present time is sent, so the
// break ends at 12:00 with 0 minutes.
it('doesn’t end a break before its begin when the clock was set back', async () => {
  begin();
  await breaks.startBreak(BreakType.Break);
  minutesLater(-120);
  await trial.endByBar();
  expect(reports()[1]).toEqual([2, noon, 7]);
  expect(tour()).toMatchObject({ Break1Minutes: 0 });
});

// Tour 6 is not the active one; tour 7 is. The time stamp makes `startBreak` ask and report the
// whole break instead of beginning one now.
describe('a planned break of an earlier day', () => {
  const planned = new Date(2024, 2, 4, 12);
  const start = { timeStamp: planned, duration: 30, tourNr: 6 };

  beforeEach(() => {
    begin();
    trial.hold('TourData', {
      Nr: 6,
      Date: new Date(2024, 2, 4),
      Status: 16,
      Break3: 720,
      Break3Minutes: 30,
    } as TourData);
  });

  it('is reported with begin and end of its own kind, and lasts as long as was said', async () => {
    trial.modals.ask.mockResolvedValue({ timestamp: planned, duration: 30 });
    await breaks.startBreak(BreakType.Jam, start);
    expect(reports()).toEqual([
      [3, planned, 6],
      [4, new Date(2024, 2, 4, 12, 30), 6],
    ]);
    const changed = { Status: 16, Break3: 720, Break3Minutes: 30, Break3Status: 6 };
    expect(trial.record('TourData', 6)).toMatchObject(changed);
  });

  // The break lies on 5 March and the tour is dated the 4th. The number that was passed along
  // decides where it belongs, not the date.
  it('belongs to its tour also when that went on until this morning', async () => {
    const [timestamp, duration] = [new Date(2024, 2, 5, 1), 30];
    trial.modals.ask.mockResolvedValue({ timestamp, duration });
    await breaks.startBreak(BreakType.Break, { ...start, timeStamp: timestamp });
    expect(reports()).toEqual([
      [1, timestamp, 6],
      [2, new Date(2024, 2, 5, 1, 30), 6],
    ]);
  });

  // The form closes without a result, and `reportPastBreak` stops before it sends the begin.
  it('leaves nothing behind when the technician goes back', async () => {
    await breaks.startBreak(BreakType.Jam, start);
    expect([types(), trial.record('TourData', 6)?.Status, trial.bar]).toEqual([[], 16, null]);
  });
});

// From 23:50 to 00:10 the date changes but the break is not a forgotten one: it ends at the
// present time, after 20 minutes.
it('ends a break that goes over midnight when it ends, without a question', async () => {
  stopClockAt(new Date(2024, 2, 5, 23, 50));
  begin();
  await breaks.startBreak(BreakType.Break);
  minutesLater(20);
  await trial.endByBar();
  const [, [type, time]] = reports();
  expect([type, formatWithLocale(time, 'd HH:mm')]).toEqual([2, '6 00:10']);
  expect(tour()).toMatchObject({ Status: 16, Break1Minutes: 20 });
});

// The shift runs from 22:00 to 6:00, so its end lies on the next morning. At 00:10 the tour still
// counts as today's, and at 16:00 it no longer does.
it('goes on with a night’s work after midnight: breaks begin and end now, also over a restart', async () => {
  const timeOfDay = (hours: number) => new Date(1970, 0, 1, hours);
  stopClockAt(new Date(2024, 2, 5, 23, 50));
  begin({ Begin: timeOfDay(22), End: timeOfDay(6) });
  await breaks.startBreak(BreakType.Break);
  minutesLater(20);
  breaks.init();
  await vi.waitFor(() => expect(trial.bar).toContain('since 20'));
  await trial.endByBar();
  await vi.waitFor(() => expect(trial.bar).toBeNull());

  expect(breaks.isActiveTourToday('')).toBe(true);
  await breaks.selectBreak(button(BreakType.Jam));
  expect(reports().map(([type, time]) => [type, formatWithLocale(time, 'd HH:mm')])).toEqual([
    [1, '5 23:50'],
    [2, '6 00:10'],
    [3, '6 00:10'],
  ]);
  expect(trial.modals.ask).not.toHaveBeenCalled();
  vi.setSystemTime(new Date(2024, 2, 6, 16));
  expect(breaks.isActiveTourToday('')).toBe(false);
});

it('leaves no bar after a logout', async () => {
  begin();
  await breaks.startBreak(BreakType.Break);
  breaks.forget();
  expect(trial.bar).toBeNull();
  // Ends the break in the record and lets it run again, a change that would bring up a new bar if
  // the service still followed the store.
  trial.engine.store.dispatch(new Update('TourData', 7, { Break1Status: 6, Status: 16 }));
  trial.engine.store.dispatch(new Update('TourData', 7, { Break1Status: 5, Status: 80 }));
  await Promise.resolve();
  expect(trial.bar).toBeNull();
});

// A flag's place in `breakFlags` is the number of its kind, and its truthiness counts, so `true`,
// 1 and 'yes' all allow one. The module is found although its name is written here in lower case.
it.each([
  ['all kinds in their order', {}, [0, 1, 2, 3]],
  ['no traffic jam where breaks are planned like calls', { Name: 'm_azpausenalsauftraege' }, [0, 1, 2]],
])('offers %s', (_, module, expected) => {
  begin();
  trial.hold('Module', { Nr: 1, ...module });
  const all = {
    allowBreak: true,
    allowTrafficJam: 1,
    allowGeneralAbsence: 'yes',
    allowIntraDayAbsence: true,
  };
  expect(breaks.getBreakButtons(all).map(({ id }) => id)).toEqual(expected);
  expect(breaks.getBreakButtons(null)).toEqual([]);
});
