/*
 * Checks the blank form of a new call, the request that is made of it and what the user hears when
 * it fails. The first suite works on plain values: it spreads changes over the blank form and
 * looks for a contradiction. The second lets CreateCallService run against a mocked executeRequest
 * and reads the last request back in serialised form, so it judges the text that is sent and not
 * the object handed over. A successful answer is the default before each test; the failure cases
 * put their own in its place before they call the service.
 */
import { firstValueFrom } from 'rxjs';
import { TestBed } from '@angular/core/testing';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { ToastNotificationService } from '../../../platform/dialogs/toast-notification.service';
import { serializeRequest } from '../../../sync/messages/request-body';
import { CreateCallService, type NewCallData } from './create-call.service';
import { emptyNewCallForm, findContradiction } from './new-call-form';

const now = new Date(2025, 6, 17, 14, 30);

describe('the form for a new call', () => {
  const form = emptyNewCallForm(now);
  // Months count from 0, so 6 is July: day(18) is 18 July at 14:00, at(7) is 17 July at 7:00.
  const day = (date: number) => new Date(2025, 6, date, 14);
  const at = (hours: number) => new Date(2025, 6, 17, hours);

  it('begins with today and tomorrow, and the usual hours', () => {
    const { dateFrom, dateTo, timeFrom, timeTo } = form;
    expect([dateFrom.getDate(), dateTo.getDate(), timeFrom.getHours(), timeTo.getHours()]).toEqual([
      17, 18, 8, 18,
    ]);
  });

  // Times are compared only within one day. From 8 to 7 is a contradiction when both dates are the
  // 17th, but not when the call runs until the 18th. Equal times pass.
  it.each([
    ['the day after comes first', { dateFrom: day(18), dateTo: day(17) }, 'dates'],
    ['the end of one day comes first', { dateTo: day(17), timeFrom: at(8), timeTo: at(7) }, 'times'],
    ['both times are the same', { dateTo: day(17), timeFrom: at(8), timeTo: at(8) }, null],
    ['the times are of different days', { dateTo: day(18), timeFrom: at(8), timeTo: at(7) }, null],
  ])('tells when %s', (_, changes, contradiction) => {
    expect(findContradiction({ ...form, ...changes })).toBe(contradiction);
  });
});

describe('CreateCallService', () => {
  const showToast = vi.fn();
  let trial: TaskTrial;
  let service: CreateCallService;
  const data: NewCallData = {
    ...emptyNewCallForm(now),
    dateFrom: now,
    customerNr: 3,
    taskTypeId: 0,
  };

  beforeEach(() => {
    showToast.mockReset();
    trial = new TaskTrial({ provide: ToastNotificationService, useValue: { showToast } }).reach();
    trial.executeRequest.mockResolvedValue({
      meta: { success: true, httpStatus: 200, result: 0 },
      response: { QVID: 4711 },
    });
    service = TestBed.inject(CreateCallService);
  });

  // A function, because one test sends twice and needs the latest request each time.
  const sent = () => serializeRequest(trial.executeRequest.mock.lastCall![0]);

  it('asks for whole days, and for the technician alone when he wants it', async () => {
    expect(await service.createCall(data)).toEqual({ success: true, taskId: 4711 });
    // The date handed in is 14:30 on the 17th; midnight shows that its time of day is dropped.
    expect(sent()).toMatch(/<DateFrom>2025-07-17T00:00:00/);
    expect(sent()).toMatch(/<TimeTo>2025-07-17T18:00:00/);
    // Type 0 is a real value and must not be lost as falsy. An undefined type, further down, gives
    // an empty element instead.
    expect(sent()).toContain('<OrderType>0</OrderType>');
    expect(sent()).toContain('<CallInfo1></CallInfo1>');
    expect(sent()).not.toContain('FixedFieldManagerID');

    await service.createCall({ ...data, taskTypeId: undefined, fixToCurrentFieldManager: true });
    expect(sent()).toContain('<OrderType></OrderType>');
    expect(sent()).toContain('<FixedFieldManagerID>R17</FixedFieldManagerID>');
  });

  it.each<[string, object, unknown]>([
    ['nobody answers', { httpStatus: 0, result: -1 }, { key: 'create_call_server_not_reachable', Error: '' }],
    [
      'the server fails',
      { httpStatus: 500, result: -1 },
      { key: 'create_call_http_error', HttpStatus: '500' },
    ],
    ['the call is incomplete', { httpStatus: 200, result: 2 }, 'create_call_incomplete_call'],
    ['it is refused', { httpStatus: 200, result: 7 }, { key: 'create_call_unknown_result', Result: '7' }],
  ])('says so when %s', async (_, meta, errorMessage) => {
    // The failed answer carries an id all the same. The exact comparison below makes sure that 9
    // is not passed on as a taskId.
    trial.executeRequest.mockResolvedValue({ meta: { success: false, ...meta }, response: { QVID: 9 } });
    expect(await service.createCall(data)).toEqual({ success: false, errorMessage });
    expect(showToast).toHaveBeenCalledExactlyOnceWith(errorMessage, {
      color: 'warning',
      duration: 8000,
      position: 'bottom',
    });
  });

  it('offers the call types in the order of a dictionary', async () => {
    trial.hold('TaskType', { Nr: 1, Name: 'Repair' }, { Nr: 2, Name: 'audit' }, { Nr: 3, Name: 'Check' });
    const types = await firstValueFrom(service.loadTaskTypes());
    // A plain comparison of character codes would put the lower-case 'audit' last.
    expect(types.map(({ Name }) => Name)).toEqual(['audit', 'Check', 'Repair']);
  });
});
