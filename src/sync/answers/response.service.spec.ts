import { TestBed } from '@angular/core/testing';
import { Actions, ofActionDispatched, Store } from '@ngxs/store';
import { take } from 'rxjs';
import { SyncContext } from '../../core/entities/sync-context';
import { type Fate, ModelServer } from '../queue/trials/model-server.fixture';
import { Phone } from '../queue/trials/phone.fixture';
import { minutes, pass, seconds, useRealTime, useVirtualTime } from '../queue/trials/virtual-time.fixture';
import { failedCall, readAnswer } from '../transport/qv-response';
import { ANSWER_HANDLERS, AnswerHandler } from './answer-handler';
import { TaskRequestError, TourRequestError } from './request-error.actions';
import { ResponseService } from './response.service';

let server: ModelServer;
let phone: Phone;
const owned = vi.fn();

class BreakAnswers extends AnswerHandler {
  handle = owned;
}

beforeEach(async () => {
  useVirtualTime();
  server = new ModelServer();
  phone = new Phone(server);
  owned.mockClear();
  phone.providers.push(BreakAnswers, {
    provide: ANSWER_HANDLERS,
    useValue: { Break: async () => BreakAnswers },
  });
  server.put('Task', 5, { Status: 2 });
  await phone.startAnew();
});

afterEach(() => {
  phone.kill();
  useRealTime();
});

it('asks once for the password that the server no longer knows, and then everything arrives', async () => {
  phone.isAuthorized = false;
  server.decideFate = () => (phone.isAuthorized ? 0 : { status: 401 });
  for (const body of ['start', 'break', 'end']) void phone.send('MobileSendTimeStamp', {}, { body });
  await pass(minutes(3));
  expect(phone.alerts.map(({ message }) => message)).toEqual(['global_auth_alert_enterpassword']);

  server.received.length = 0;
  phone.alerts[0].dismissed!({ role: 'confirm', data: { values: { ID: 'R17', Password: 'new' } } });
  await pass(seconds(5));
  const arrived = server.received.filter(({ ws }) => ws === 'MobileSendTimeStamp');
  expect(arrived.map(({ body }) => body)).toEqual(['start', 'break', 'end']);
});

it('asks for it too when nothing but a synchronisation was refused', async () => {
  server.next('MobileData', { status: 401 });
  await phone.queue.forceSync();
  await pass(seconds(1));
  expect(phone.alerts).toMatchObject([{ message: 'global_auth_alert_enterpassword' }]);
});

it('leaves answers to the owners of their requests, refusals too, but none about the login', async () => {
  server.next('Break', { status: 401 }, 0);
  await phone.send('Break');
  await pass(seconds(1));
  phone.alerts[0].dismissed!({ role: 'confirm', data: { values: { ID: 'R17', Password: 'new' } } });
  await pass(minutes(2));
  server.next('Break', 7, 7, 7);
  await phone.send('Break');
  await pass(minutes(10));
  const results = owned.mock.calls.map(([{ response }]) => [response.httpStatus, response.result]);
  expect(results.slice(0, 2)).toEqual([
    [200, 0],
    [200, 7],
  ]);
});

it('sends what was entered although the file that handles its answers was cut off on its way', async () => {
  const load = vi.fn(async () => BreakAnswers).mockRejectedValueOnce(new TypeError('Failed to fetch'));
  phone.providers.push({ provide: ANSWER_HANDLERS, useValue: { Break: load } });
  await phone.startAnew();
  await phone.send('Break');
  await pass(seconds(10));
  expect(owned).toHaveBeenCalledOnce();
});

it('tells the screens of refused states and time stamps', async () => {
  const errors: unknown[] = [];
  TestBed.inject(Actions)
    .pipe(ofActionDispatched(TaskRequestError, TourRequestError))
    .subscribe((error) => errors.push(error));
  server.next('MobileSetCallState', 11000);
  server.next('MobileSendTimeStamp', 193342);
  await phone.send('MobileSendTimeStamp');
  await phone.send('MobileSetCallState', phone.data.update('Task', 5, { Status: 5 }));
  await pass(seconds(5));
  const [ofTour, refused, repeated] = errors;
  expect(ofTour).toEqual(new TourRequestError('MobileSendTimeStamp', 193342));
  expect(refused).toMatchObject({ taskNr: 5, errCode: 11000, requestGuid: expect.any(String) });
  expect(repeated).toEqual(refused);
});

it.each([
  ['AddAttachment', 7, { key: 'attachment_list_add_error', Error: 7 }],
  ['Break', 7, 'interday_absence_failure_upsert_failed'],
  ['MobileSetCallState', 11101, 'callprocess_taskerror_scheduled_other_engineer'],
  ['MobileSetCallState', 7, 'callprocess_taskerror_activecallchanged'],
  ['MobileSendSignature', 7, 'update_call_service_general_error_message'],
  ['MobileEditObjectAssignment', 7, 'update_call_service_general_error_message'],
])('tells the technician that %s was refused for good with %i', async (ws, result, message) => {
  server.next(ws, result, result, result, result, result, result);
  await phone.send(ws);
  await pass(minutes(5));
  expect(phone.alerts).toEqual([{ message }]);
});

it('names the report that the server refuses for good, and takes its signature back with it', async () => {
  server.put('Task', 5, { Id: 'C-5' });
  await phone.queue.forceSync();
  await pass(seconds(5));
  server.next('MobileSendReportData', 11000, 11000);
  const payload = { CallNr: 5, ReportType: 2 };
  const item = { localChanges: {}, numOfTries: 0, syncContextName: SyncContext.Default, body: '', payload };
  await phone.queue.add([
    { ...item, guid: '1', ws: 'MobileSendReportData' },
    { ...item, guid: '2', ws: 'MobileSendSignature' },
  ]);
  await pass(seconds(5));
  expect(server.arrived).not.toContain('MobileSendSignature');
  expect(phone.queue.requests).toEqual([]);
  expect(phone.alerts[0]).toMatchObject({ subject: 'C-5' });
});

it('says of which call a dropped state was, for it may have been left long ago', async () => {
  server.put('Task', 5, { Id: 'C-5' });
  await phone.queue.forceSync();
  await pass(seconds(5));
  server.next('MobileSetCallState', 11005, 11005);
  await phone.send('MobileSetCallState', phone.data.update('Task', 5, { Status: 5 }));
  await pass(seconds(5));
  expect(phone.alerts).toEqual([{ message: 'callprocess_taskerror_activecallchanged', subject: 'C-5' }]);
});

it('says nothing twice: the screen of a call tells of its refused state, and leads out before the state is dropped', async () => {
  const store = TestBed.inject(Store);
  const callProcess = {
    guid: 'g',
    $type: 'bpmn:SubProcess',
    impl: 'call-process',
    entityId: 5,
    pendingActivityGuids: [],
  };
  const { oxel } = store.snapshot();
  store.reset({ ...store.snapshot(), oxel: { ...oxel, currentProcess: 'g', instances: { g: callProcess } } });
  const leaveCall = () => store.reset({ ...store.snapshot(), oxel });
  TestBed.inject(Actions).pipe(ofActionDispatched(TaskRequestError), take(1)).subscribe(leaveCall);
  server.next('MobileSetCallState', 11101, 11103);
  await phone.send('MobileSetCallState', phone.data.update('Task', 5, { Status: 4 }));
  await pass(minutes(5));
  expect([phone.queue.requests, phone.alerts]).toEqual([[], []]);

  server.next('MobileSetCallState', 11103, 11103);
  await phone.send('MobileSetCallState', phone.data.update('Task', 5, { Status: 5 }));
  await pass(minutes(5));
  expect(phone.alerts).toMatchObject([{ message: 'callprocess_taskerror_activecallchanged' }]);
});

it.each<[string, Fate, number]>([
  ['says nothing of a state that had arrived before its answer was lost', 'answerLost', 0],
  ['tells of a state that was refused after it had been lost on the way', 'lost', 1],
])('%s', async (_, fate, messages) => {
  server.accept = () => server.put('Task', 5, { Status: 5 });
  server.next('MobileSetCallState', fate, 11005, 11005);
  await phone.send('MobileSetCallState', phone.data.update('Task', 5, { Status: 5 }));
  await pass(minutes(5));
  expect([phone.queue.requests, phone.alerts.length]).toEqual([[], messages]);
});

it('leaves it to the next state of a call to tell whether the server takes it', async () => {
  server.next('MobileSetCallState', 11005, 11005);
  for (const Status of [4, 5])
    void phone.send('MobileSetCallState', phone.data.update('Task', 5, { Status }));
  await pass(minutes(5));
  expect([phone.queue.requests, phone.alerts]).toEqual([[], []]);
});

it('judges an answer that came beside the queue', async () => {
  const responses = TestBed.inject(ResponseService);
  const answered = (result: number) =>
    readAnswer('MobileSetCallState', 200, {
      MobileSetCallStateResponse: { MobileSetCallStateResult: result },
    });
  expect(responses.handleResponseError(answered(0), 5)).toBe(true);
  expect(responses.handleResponseError(answered(11102), 5)).toBe(false);
  expect(phone.alerts).toEqual([]);
  expect(responses.handleResponseError(failedCall('no answer', 0), 5)).toBe(false);
  expect(phone.alerts).toMatchObject([{ message: 'global_text_request_failed' }]);
});
