/*
 * Runs the log against a folder kept in a Map, database calls that are recorded and a clock that
 * stands still at 9:30 on 10 May 2024. All of these are built anew before each test, which lays
 * out its files and then injects what it needs. Time passes only where a test advances it: by 0 to
 * let the promises of the start finish, by 1500 to reach the next regular flush. The last tests
 * turn to the portioned folder and to file names in several time zones.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import type { Mock } from 'vitest';
import { describeInTimeZones } from '../../core/dates/time-zones.fixture';
import { DatabaseWorkerClient } from '../database-worker-client';
import type { TableOperations } from '../worker/table-operations';
import { FileLogService } from './file-log.service';
import { LogFolder } from './log-folder';
import { convertLogFileNameToDate, getLogFileName } from './log-lines';
import { type NativeLogLine, NativeLogSource } from './native-log-source';
import { PortionedLogFolder } from './portioned-log-folder';

const now = new Date(2024, 4, 10, 9, 30);
const time = now.toISOString();

let files: Map<string, string>;
let upsert: Mock<TableOperations['upsert']>;
let removeBelow: Mock<TableOperations['removeBelow']>;
let nativeLines: Subject<NativeLogLine>;

beforeEach(() => {
  // Has to come before the service is injected: its constructor sets up the interval, and its
  // lines take their time from this clock.
  vi.useFakeTimers({ now });
  files = new Map();
  upsert = vi.fn(async () => {});
  removeBelow = vi.fn(async () => {});
  nativeLines = new Subject();
  const folder: LogFolder = {
    create: async () => {},
    list: async () => [...files.keys()],
    append: async (name, text) => void files.set(name, (files.get(name) ?? '') + text),
    // Fails as for a missing file, which readLogFileForDay has to turn into the empty text.
    read: async (name) => files.get(name) ?? Promise.reject(new Error('File does not exist.')),
    delete: async (name) => void files.delete(name),
  };
  // Hands back the promise of the operation, because the service calls catch on it.
  const call = (operation: (worker: { database: Partial<TableOperations> }) => unknown) =>
    operation({ database: { upsert, removeBelow } });
  TestBed.configureTestingModule({
    providers: [
      { provide: LogFolder, useValue: folder },
      { provide: DatabaseWorkerClient, useValue: { call } },
      { provide: NativeLogSource, useValue: { getLogMessageStream: () => nativeLines } },
    ],
  });
});

afterEach(() => vi.useRealTimers());

it('writes lines in their order, those of the first moments too', async () => {
  const logFile = TestBed.inject(FileLogService);
  logFile.writeLogMessage('first');
  await vi.advanceTimersByTimeAsync(0);
  expect(files.get('2024-05-10.txt')).toBe(`\n${time}: first`);
  logFile.writeLogMessage('second');
  // Stamped a second earlier, yet expected last: lines stand in the order of their arrival, not of
  // their times.
  nativeLines.next({ message: 'from the device', timestamp: now.getTime() - 1000 });
  await vi.advanceTimersByTimeAsync(1500);
  expect(files.get('2024-05-10.txt')).toBe(
    `\n${time}: first\n${time}: second\n${new Date(now.getTime() - 1000).toISOString()}: from the device`,
  );
  // Still in the buffer, as the clock isn't advanced again: reading has to flush first.
  logFile.writeLogMessage('last');
  expect(await logFile.readLogFileForDay(now)).toMatch(/: last$/);
  expect(await logFile.readLogFileForDay(new Date(2024, 0, 1))).toBe('');
});

it('keeps the files and errors of today and five days before', async () => {
  // Five days back from 10 May is 5 May: the files of the 3rd and 4th go, and so does the one
  // whose name is no day.
  for (let day = 3; day <= 10; day++) files.set(getLogFileName(new Date(2024, 4, day)), 'x');
  files.set('notes.txt', 'x');
  const logFile = TestBed.inject(FileLogService);
  await vi.advanceTimersByTimeAsync(0);
  expect([...files.keys()]).toEqual([5, 6, 7, 8, 9, 10].map((day) => getLogFileName(new Date(2024, 4, day))));
  expect(await logFile.getLogFileDays()).toContainEqual(new Date(2024, 4, 5));
  expect(removeBelow.mock.calls).toEqual([['messages', '2024-05-05']]);
});

it.each([
  [
    'an error',
    Object.assign(new TypeError('x is not y'), { stack: 'at z' }),
    'TypeError | x is not y | at z',
  ],
  ['a text', 'as it is', 'as it is'],
  ['a record', { code: 5 }, '{"code":5}'],
  ['nothing', undefined, ''],
])('stores %s with its context', async (_what, error, text) => {
  // Called without its service, which works because it is an arrow function held in a field.
  const { writeLogError } = TestBed.inject(FileLogService);
  writeLogError(error, 'upsert many failed');
  await vi.advanceTimersByTimeAsync(0);
  expect(files.get('2024-05-10.txt')).toBe(`\n${time}: upsert many failed | ${text}`);
  const [table, [row]] = upsert.mock.calls[0];
  expect([table, row.modified, Object.values(JSON.parse(row.data as string))]).toEqual([
    'messages',
    now,
    [`upsert many failed | ${text}`],
  ]);
});

it('lies in small files that look like one a day', async () => {
  const folder = new PortionedLogFolder(TestBed.inject(LogFolder));
  // A name without a portion number sorts before the numbered ones that begin with it, so its text
  // is read first.
  files.set('2024-05-10.txt', 'of an older version, ');
  await folder.append('2024-05-09.txt', 'of another day');
  for (const text of ['early, ', 'at once, ']) await folder.append('2024-05-10.txt', text);
  // Six portions of ten minutes later, so the late text gets a file of its own.
  vi.advanceTimersByTime(3_600_000);
  await folder.append('2024-05-10.txt', 'late');
  expect([...files.values()]).toContain('early, at once, ');
  expect(await folder.read('2024-05-10.txt')).toBe('of an older version, early, at once, late');
  expect(await folder.list()).toEqual(['2024-05-10.txt', '2024-05-09.txt']);
  await folder.delete('2024-05-10.txt');
  expect([...files.values()]).toEqual(['of another day']);
});

describeInTimeZones('a log file', () => {
  it('belongs to the day in its name', () => {
    // Local midnight: read as UTC, the name would give 2 May in zones west of Greenwich.
    expect(convertLogFileNameToDate('2024-05-03.txt')).toEqual(new Date(2024, 4, 3));
    expect(getLogFileName(convertLogFileNameToDate('2024-05-03.txt')!)).toBe('2024-05-03.txt');
    expect(['notes.txt', '2024-13-40.txt', ''].map(convertLogFileNameToDate)).toEqual([null, null, null]);
  });
});
