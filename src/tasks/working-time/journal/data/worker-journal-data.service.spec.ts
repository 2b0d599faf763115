import { TestBed } from '@angular/core/testing';
import type { MobileWorkerJournalEntry } from '../../../../core/entities/entity-types';
import { EnumDistanceUnit } from '../../../../core/entities/enums/reports/enum-distance-unit';
import { TaskTrial } from '../../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { LoadingSpinnerService } from '../../../../platform/dialogs/loading-spinner.service';
import { ToastNotificationService } from '../../../../platform/dialogs/toast-notification.service';
import { SetDistanceUnit } from '../../../../state/app/app.actions';
import { selectEntityList } from '../../../../state/entities/entities.selectors';
import type { BaseRequest } from '../../../../sync/messages/message-classes';
import { serializeRequest } from '../../../../sync/messages/request-body';
import { WorkerJournalDataService } from './worker-journal-data.service';

const now = new Date(2024, 2, 5, 10);
const yesterday = new Date(2024, 2, 4);
const entryName = 'MobileWorkerJournalEntry';
const entry = (Nr: number, more: Partial<MobileWorkerJournalEntry> = {}) => ({
  Nr,
  Date: yesterday,
  ...more,
});

const reached = { success: true, result: 0, httpStatus: 200, info: '' };
const unreachable = { meta: { ...reached, success: false, result: -1, httpStatus: 0 } };
const answer = (...WorkerJournalEntries: object[]) => ({ meta: reached, response: { WorkerJournalEntries } });

const showToast = vi.fn();
const dismiss = vi.fn();
const answerTo = vi.fn();
let trial: TaskTrial;
let journal: WorkerJournalDataService;

beforeEach(() => {
  vi.clearAllMocks();
  vi.useFakeTimers({ now, toFake: ['Date'] });
  trial = new TaskTrial(
    { provide: ToastNotificationService, useValue: { showToast } },
    { provide: LoadingSpinnerService, useValue: { showLoadingSpinner: async () => ({ dismiss }) } },
    { provide: AlertService, useValue: { answerTo } },
  )
    .hold('Engineer', { Nr: 5, Id: 'R17' })
    .reach();
  journal = TestBed.inject(WorkerJournalDataService);
});

afterEach(() => vi.useRealTimers());

const stored = () => trial.engine.store.selectSnapshot(selectEntityList(entryName));
const storedNumbers = () => stored().map(({ Nr }) => Nr);
const sentBodies = () =>
  trial.executeRequest.mock.calls.map(([request]) => JSON.parse(serializeRequest(request as BaseRequest)));

describe('fetching a day', () => {
  it('asks for its midnight once, as long as nobody wants it anew', async () => {
    trial.executeRequest.mockResolvedValue(answer(entry(4), entry(5)));
    await journal.loadWorkerJournalEntriesForDate(new Date(2024, 2, 4, 17));
    expect(await journal.loadWorkerJournalEntriesForDate(yesterday)).toBeNull();
    const midnight = expect.stringMatching(/^2024-03-04T00:00:00[+-]/);
    expect(sentBodies()).toEqual([{ ResourceTag: 'R17', FromDate: midnight, ToDate: midnight }]);
    expect(storedNumbers()).toEqual([4, 5]);
  });

  it('asks again for a day that went on since', async () => {
    trial.executeRequest.mockResolvedValueOnce(answer(entry(4, { Date: now })));
    await journal.loadWorkerJournalEntriesForDate(now);
    vi.setSystemTime(new Date(2024, 2, 6, 8));
    trial.executeRequest.mockResolvedValueOnce(answer(entry(4, { Date: now }), entry(5, { Date: now })));
    await journal.loadWorkerJournalEntriesForDate(now);
    expect(storedNumbers()).toEqual([4, 5]);
  });

  it('gives entries without a number one of the device, until the server has its own', async () => {
    trial.hold(entryName, entry(-1, { Date: now }), entry(3));
    trial.executeRequest.mockResolvedValueOnce(answer(entry(4), entry(0), entry(0)));
    await journal.loadWorkerJournalEntriesForDate(yesterday, true);
    expect(storedNumbers().sort()).toEqual([-1, -2, -3, -4]);

    trial.executeRequest.mockResolvedValueOnce(answer(entry(4), entry(5)));
    await journal.loadWorkerJournalEntriesForDate(yesterday);
    expect(storedNumbers().sort()).toEqual([-1, 4, 5]);

    // The office has taken one back and written another.
    trial.executeRequest.mockResolvedValueOnce(answer(entry(4), entry(6)));
    await journal.loadWorkerJournalEntriesForDate(yesterday, true);
    expect(storedNumbers().sort()).toEqual([-1, 4, 6]);

    trial.executeRequest.mockResolvedValueOnce(answer());
    await journal.loadWorkerJournalEntriesForDate(yesterday, true);
    expect(storedNumbers()).toEqual([-1]);
  });

  it.each([
    ['the evening before', new Date(2024, 2, 3, 18)],
    ['the morning', new Date(2024, 2, 4, 1)],
  ])(
    'keeps the day of the office, whose midnight is %s here, and hands it in as it came',
    async (_, Date) => {
      trial.executeRequest.mockResolvedValue(answer(entry(4, { Date })));
      await journal.loadWorkerJournalEntriesForDate(yesterday);
      await journal.sendJournalEntries(yesterday);
      expect(sentBodies()[1]).toMatchObject({ Entries: [{ Nr: 4, Date: Date.toISOString() }] });
    },
  );

  it('tells that nothing came, and keeps what is there', async () => {
    trial.hold(entryName, entry(-1));
    trial.executeRequest.mockResolvedValueOnce(unreachable);
    expect(await journal.loadWorkerJournalEntriesForDate(yesterday)).toBe('global_connection_error');
    const refused = { meta: { ...reached, success: false, result: 5, info: 'Being reckoned' }, response: {} };
    trial.executeRequest.mockResolvedValueOnce(refused);
    expect(await journal.loadWorkerJournalEntriesForDate(yesterday)).toBe('Being reckoned');
    expect(storedNumbers()).toEqual([-1]);
    expect(dismiss).toHaveBeenCalledTimes(2);
  });

  it.each([
    ['a corrected distance', { ReportedDistance: 0 }, 1, 1],
    ['a corrected distance, which the technician keeps', { ReportedDistance: 0 }, 1, 0],
    ['nothing to lose', { ReportedDistance: -1 }, 0, 1],
    ['a day that was sent', { ReportedDistance: 5, Modified: now }, 0, 1],
  ])('asks before it fetches a day anew: %s', async (_, fields, asked, fetched) => {
    trial.hold(entryName, entry(3, fields));
    trial.executeRequest.mockResolvedValue(answer());
    const role = fetched ? 'confirm' : 'cancel';
    answerTo.mockResolvedValue(role);
    await journal.refreshWorkerJournalEntriesForDate(yesterday);
    expect([answerTo.mock.calls.length, trial.executeRequest.mock.calls.length]).toEqual([asked, fetched]);
  });
});

it.each([
  [EnumDistanceUnit.enumdistanceunit_kilometer, 12.5, 12500],
  [EnumDistanceUnit.enumdistanceunit_miles, 1, 1609],
])('keeps a distance in metres (unit %s)', (unit, distance, meters) => {
  trial.hold(entryName, entry(3));
  trial.engine.store.dispatch(new SetDistanceUnit(unit));
  journal.updateEntryDistance(3, distance);
  expect(trial.record(entryName, 3)?.ReportedDistance).toBe(meters);
});

describe('handing in a day', () => {
  beforeEach(() =>
    trial.hold(entryName, entry(3, { TourNr: 1 }), entry(4, { TourNr: 2 }), entry(9, { Date: now })),
  );

  it('sends all its tours at once, and knows it even when the server can’t be asked any more', async () => {
    trial.executeRequest
      .mockResolvedValueOnce({ meta: reached, response: { Result: 0, Info: '' } })
      .mockResolvedValueOnce(unreachable);
    await journal.sendJournalEntries(yesterday);
    const sent = { Date: yesterday.toISOString(), ModifiedBy: 5, Modified: now.toISOString() };
    expect(sentBodies()[0]).toEqual({
      Entries: [
        { Nr: 3, TourNr: 1, ...sent },
        { Nr: 4, TourNr: 2, ...sent },
      ],
    });
    expect(stored().map(({ Modified }) => Modified)).toEqual([now, now, undefined]);
    expect(showToast.mock.calls).toEqual([
      ['send_worker_journal_success', { color: 'success', position: 'bottom' }],
    ]);
  });

  it.each([
    ['no answer', unreachable, { key: 'send_worker_journal_server_not_reachable', Error: '' }],
    [
      'a failed call',
      { meta: { ...reached, httpStatus: 500 } },
      { key: 'send_worker_journal_http_error', HttpStatus: '500' },
    ],
    [
      'an empty answer',
      { meta: { ...reached, result: -1 } },
      { key: 'send_worker_journal_unknown_result', Result: '-1' },
    ],
    [
      'a refusal',
      { meta: reached, response: { Result: 5, Info: 'Closed' } },
      { key: 'send_worker_journal_error', ErrorCode: '5', ErrorMsg: 'Closed' },
    ],
  ])('leaves it as it was after %s, and says so', async (_, outcome, message) => {
    trial.executeRequest.mockResolvedValueOnce(outcome);
    await journal.sendJournalEntries(yesterday);
    expect(showToast.mock.calls).toEqual([
      [message, { color: 'danger', duration: 8000, position: 'bottom' }],
    ]);
    expect(stored().some(({ Modified }) => Modified)).toBe(false);
    expect(trial.executeRequest).toHaveBeenCalledOnce();
  });
});
