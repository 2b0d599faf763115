import { TestBed } from '@angular/core/testing';
import type { MobileWorkerJournalEntry } from '../../../../core/entities/entity-types';
import { setUpRecords } from '../../../../expressions/services/services.fixture';
import { CreateOrReplace } from '../../../../state/entities/entities.actions';
import { WorkerJournalFormatterService } from './worker-journal-formatter.service';
import { WorkerJournalType } from './worker-journal-type';

const now = new Date(2024, 2, 5, 10);
const yesterday = new Date(2024, 2, 4);
const at = (hour: number) => new Date(2024, 2, 4, hour);

const entry = (Nr: number, more: Partial<MobileWorkerJournalEntry> = {}): MobileWorkerJournalEntry => ({
  Nr,
  TourNr: 1,
  JournalType: WorkerJournalType.Work_Regular,
  Date: yesterday,
  ...more,
});

let formatter: WorkerJournalFormatterService;

beforeEach(() => {
  vi.useFakeTimers({ now, toFake: ['Date'] });
  const store = setUpRecords();
  store.dispatch([
    new CreateOrReplace('AbsenceType', [{ NR: 3, LocalizationID: 'without.text' }]),
    new CreateOrReplace('InterruptionType', [{ Nr: 7, Name: 'Store' }]),
  ]);
  formatter = TestBed.inject(WorkerJournalFormatterService);
});

afterEach(() => vi.useRealTimers());

it('shows a tour in its order, with its sum apart', () => {
  const journal = [
    entry(3, { Begin: at(12) }),
    entry(2, { Begin: at(8) }),
    entry(1, { JournalType: WorkerJournalType.DriverLog, PlannedDistance: 46200, ReportedDistance: 0 }),
    entry(4, { TourNr: 10 }),
    entry(5, { TourNr: 2 }),
    entry(6, { Date: now, TourNr: 7 }),
  ];
  const { entries, summaryEntry, tourNrs } = formatter.viewModelOf(journal, yesterday, 1);
  expect(entries.map(({ Nr }) => Nr)).toEqual([2, 3]);
  expect(summaryEntry).toMatchObject({ FormattedPlannedDistance: '46,2', FormattedReportedDistance: '0' });
  expect(tourNrs).toEqual([1, 10, 2]);
  expect(formatter.viewModelOf(journal, now, 1)).toMatchObject({ tourNr: 7, entries: [{ Nr: 6 }] });
});

const unfinished = 'worker_journal_unfinished_tours_hint';
const today = 'worker_journal_not_editable_today_hint';
const sent = 'worker_journal_sent_entries_info';

it.each<[string, MobileWorkerJournalEntry[], Date, boolean, string?, string?]>([
  ['that is finished', [entry(1)], yesterday, true],
  ['without entries', [], yesterday, false],
  ['without closing time', [entry(1), entry(-1)], yesterday, false, unfinished],
  ['that is not over', [entry(-1, { Date: now })], now, false, today],
  ['that was sent', [entry(1), entry(2, { Modified: now })], yesterday, false, undefined, sent],
])('a day %s can be submitted, or says why not', (_, journal, day, canBeSubmitted, warningText, info) => {
  const model = formatter.viewModelOf(journal, day, 1);
  expect([model.canBeSubmitted, model.warningText, model.journalSentInfo]).toEqual([
    canBeSubmitted,
    warningText,
    info,
  ]);
});

it.each([
  ['worker_journal_type_work_regular', {}],
  ['global_label_pause1', { JournalType: 9, AbsenceType: 1000 }],
  ['', { JournalType: 8, AbsenceType: 3, AbsenceTypeNr: 7 }],
  ['Store', { JournalType: 8, AbsenceType: 4, AbsenceTypeNr: 7 }],
  ['worker_journal_type_absence_job_related', { JournalType: 8, AbsenceTypeNr: 9 }],
  ['', { JournalType: 99 }],
])('is called "%s": %j', (name, fields) => {
  const [formatted] = formatter.viewModelOf([entry(1, fields)], yesterday, 1).entries;
  expect(formatted.JournalTypeName).toBe(name);
  expect(formatted.JournalTypeColor.background).toMatch(/^var/);
});
