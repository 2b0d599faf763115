/*
 * Checks the customer's call history from the request to the rows: columns, sorting, texts and
 * what is sent to the server. Columns and sorting are plain functions and are called directly. The
 * tests of the two services create a TaskTrial before they take the service from TestBed, and the
 * request tests answer through its mock.
 */
import { TestBed } from '@angular/core/testing';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { CustomerCallDataService, type CustomerCallHistoryItem } from './customer-call-data.service';
import { getColumns } from './history-columns';
import { HistoryRowsService, sortByTourDateAndTourOrder } from './history-rows.service';

it('shows further columns in the order in which the workflow first names them', () => {
  // One name comes twice and showWeather belongs to no column, so four names give two further
  // columns.
  const names = ['showReportCount', 'showAttachments', 'showReportCount', 'showWeather'];
  const columns = names.map((customerHistoryColumn) => ({ customerHistoryColumn }));
  // The first four columns are there without any configuration, as the last line of this test
  // shows, and are cut off here.
  expect(
    getColumns({ columns })
      .slice(4)
      .map(({ columnId }) => columnId),
  ).toEqual(['ReportCount', 'HasAttachment']);
  expect(getColumns({})).toHaveLength(4);
});

it('puts the newest day first, each in the order of its tour, and what has no day last', () => {
  const call = (CallId: number, day?: number, TourOrder?: number) => ({
    CallId,
    TourDate: day ? new Date(2025, 0, day) : undefined,
    TourOrder,
  });
  // Call 3 is on the 9th and leads. Calls 2 and 4 share the 5th, where tour order 1 puts 4 before
  // 2. Call 1 has no day and ends the list.
  const calls = [call(1), call(2, 5, 2), call(3, 9, 1), call(4, 5, 1)] as CustomerCallHistoryItem[];
  expect(sortByTourDateAndTourOrder(calls).map(({ CallId }) => CallId)).toEqual([3, 4, 2, 1]);
});

it('names types and states, and leaves what nobody knows as it came', () => {
  new TaskTrial();
  const items = [
    { CallId: 1, CallTypeTag: 'MNT', CallStatus: 6, HasAttachment: true },
    { CallId: 2, CallTypeTag: 'OLD', CallStatus: 999, ReportCount: 3 },
  ] as CustomerCallHistoryItem[];
  // Only MNT is known, so the tag OLD has to come back as its own label.
  const types = [{ Nr: 1, ID: 'MNT', localizedLabel: 'Maintenance' }];
  const rows = TestBed.inject(HistoryRowsService).localizeTasks(items, types);
  expect(rows.map((row) => [row.CallTypeLabel, row.HasAttachment, row.ReportCount])).toEqual([
    ['Maintenance', expect.stringContaining('common_yes'), undefined],
    ['OLD', expect.stringContaining('common_no'), 3],
  ]);
  expect(rows[0].CallStatusLabel).toContain('task_status_06_done');
  // The unknown state stays the number 999 and is not turned into text.
  expect(rows[1].CallStatusLabel).toBe(999);
});

describe('asking the server', () => {
  it.each<[string, object, unknown]>([
    ['no answer', {}, null],
    ['an answer without calls', { response: { Calls: [] } }, []],
  ])('tells %s from the others', async (_, answer, calls) => {
    const trial = new TaskTrial();
    trial.executeRequest.mockResolvedValue({ meta: {}, ...answer });
    const service = TestBed.inject(CustomerCallDataService);
    // Null means that no answer came, an empty list that the customer has no calls. The call type
    // 0 is passed on purpose, as a careless check would take it for missing.
    expect(await service.loadCustomerCallHistoryItems(3, { callTypeId: 0 })).toEqual(calls);
    expect({ ...trial.executeRequest.mock.lastCall![0] }).toEqual({
      CustomerId: 3,
      Amount: 20,
      CallTypeId: 0,
    });
    // Without a call type the request names none, and the 5 takes the place of the usual 20.
    await service.loadCustomerCallHistoryItems(3, {}, 5);
    expect({ ...trial.executeRequest.mock.lastCall![0] }).toEqual({ CustomerId: 3, Amount: 5 });
  });
});
