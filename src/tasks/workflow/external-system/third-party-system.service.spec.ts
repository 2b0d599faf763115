import { provideHttpClient, withInterceptors } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Capacitor } from '@capacitor/core';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import { FinishActivity } from '../../../state/oxel/oxel-engine.actions';
import { DatabaseService } from '../../../storage/database.service';
import { authHeaderInterceptor } from '../../../sync/authentication/auth-header.interceptor';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { ThirdPartySystemService } from './third-party-system.service';

describe('ThirdPartySystemService', () => {
  const url = 'https://erp.example/orders';
  const json = 'application/json';
  const order = {
    Method: 'POST',
    URL: url,
    ContentType: json,
    Accept: json,
    Body: '{"name": "{{ Task.Name }}"}',
    ResponseDataPaths: [{ Path: 'result.id' }, { Path: 'result.missing' }],
  };
  const settings = [{ token: 'own' }, { externalAuthorizations: { Service_Tried: 'Basic c2VjcmV0' } }];
  const select = vi.fn(async () => settings as readonly object[]);
  let trial: TaskTrial;

  beforeEach(() => {
    trial = new TaskTrial(
      provideHttpClient(withInterceptors([authHeaderInterceptor])),
      provideHttpClientTesting(),
      { provide: DatabaseService, useValue: { select } },
    ).hold('Task', { Nr: 17, Name: 'Smith "&" Sons' });
  });

  afterEach(() => {
    vi.restoreAllMocks();
    vi.useRealTimers();
  });

  async function call(configs: object): Promise<TestRequest> {
    void trial.reach({ ...order, ...configs }).run(ThirdPartySystemService);
    return nextRequest();
  }

  const nextRequest = () =>
    vi.waitFor(() => TestBed.inject(HttpTestingController).expectOne(url), { interval: 1 });

  it('sends nothing when its body cannot be filled, and lets the workflow know', async () => {
    const Body = "{{@if(date(Task.Name) == '2024-05-01')}}{}{{/if}}";
    await trial.reach({ ...order, Body }).run(ThirdPartySystemService);
    expect(trial.output).toMatchObject({ Status: -1, StatusText: expect.stringContaining('could not cast') });
    TestBed.inject(HttpTestingController).expectNone(url);
  });

  it('lets the workflow go on when the phone refuses its database', async () => {
    select.mockRejectedValueOnce(new Error('the connection is closing'));
    await trial.reach(order).run(ThirdPartySystemService);
    expect(trial.output).toMatchObject({ Status: -1, StatusText: 'the connection is closing' });
    TestBed.inject(HttpTestingController).expectNone(url);
  });

  it('sends what the workflow says, with no header of the own server', async () => {
    const { request } = await call({ SOAPAction: 'create' });
    expect([request.method, request.body]).toEqual(['POST', '{"name": "Smith \\"&\\" Sons"}']);
    const headers = request.headers.keys().map((name) => [name, request.headers.get(name)]);
    expect(Object.fromEntries(headers)).toEqual({
      'Content-Type': json,
      Accept: json,
      SOAPAction: 'create',
      Authorization: 'Basic c2VjcmV0',
    });
  });

  it.each([
    [200, json, '{"result": {"id": 7}}', { id: 7, missing: undefined }],
    [200, json, 'no JSON', { id: undefined, missing: undefined }],
    [200, 'application/xml', '<a><b><id>7</id></b><id>8</id></a>', { id: ['7', '8'] }],
    [200, 'text/plain', 'ok', {}],
  ])('keeps of an answer (%i, %s) %s the wanted parts', async (status, Accept, answer, Data) => {
    (await call({ Accept })).flush(answer, { status, statusText: 'Fine' });
    await vi.waitFor(() => expect(trial.output).toEqual({ Status: status, StatusText: 'Fine', Data }));
    expect(trial.isFinished).toBe(true);
  });

  it('keeps what two calls at the same time want to know apart', async () => {
    const outputs: unknown[] = [];
    const finished = TestBed.inject(Actions).pipe(ofActionDispatched(FinishActivity));
    const first = await call({ ResponseDataPaths: [{ Path: 'id' }] });
    finished.subscribe(({ output }) => outputs.push(output?.['Data']));
    const { store } = trial.engine;
    const task = store.selectSnapshot(selectCurrentActivity())!;
    const configs = { ...task.configs, ResponseDataPaths: [{ Path: 'price' }] };
    void TestBed.inject(ThirdPartySystemService).run(task.guid, task.parentGuid, { ...task, configs });
    const second = await nextRequest();
    for (const request of [first, second]) request.flush('{"id": 7, "price": 9.5}');
    await vi.waitFor(() => expect(outputs).toEqual([{ id: 7 }, { price: 9.5 }]));
  });

  it.each<[string, (request: TestRequest) => void, object]>([
    ['refuses', (request) => request.flush('no', { status: 404, statusText: 'None' }), { Status: 404 }],
    ['cannot be reached', (request) => request.error(new ProgressEvent('error')), { Status: 0 }],
  ])('goes on when the other system %s', async (_, answer, expected) => {
    answer(await call({ Method: 'GET' }));
    await vi.waitFor(() => expect(trial.output).toMatchObject(expected));
    expect(trial.output).not.toHaveProperty('Data');
  });

  it.each([
    [undefined, 40],
    ['5', 5],
  ])('waits for an answer as long as it should (%s)', async (Timeout, seconds) => {
    vi.useFakeTimers();
    const { request } = await call({ Timeout, Method: 'GET' });
    expect(request.body).toBeNull();
    await vi.advanceTimersByTimeAsync(1000 * seconds - 100);
    expect(trial.isFinished).toBe(false);
    await vi.advanceTimersByTimeAsync(100);
    expect(trial.output).toEqual({ Status: -1, StatusText: 'Timeout has occurred' });
  });

  describe('on a phone', () => {
    const send = vi.fn<typeof fetch>();

    beforeEach(() => {
      vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
      vi.stubGlobal('fetch', send.mockReset());
    });

    afterEach(() => void vi.unstubAllGlobals());

    it.each([
      [{}, '{"name":"Smith \\"&\\" Sons"}'],
      [{ Body: 'no JSON {{ Task.Name }}' }, undefined],
      [{ ContentType: 'text/xml', Body: '<n>{{ Task.Name }}</n>' }, '<n>Smith &quot;&amp;&quot; Sons</n>'],
      [{ ContentType: 'text/xml', Body: '<n>' }, undefined],
      [{ Method: 'GET' }, undefined],
    ])('sends the body of %j by the phone’s own client', async (configs, body) => {
      send.mockResolvedValue(Response.json({ result: { id: 7 } }, { status: 201 }));
      await trial.reach({ ...order, ...configs }).run(ThirdPartySystemService);
      expect(send.mock.lastCall).toMatchObject([url, { headers: { Authorization: 'Basic c2VjcmV0' } }]);
      expect(send.mock.lastCall![1]!.body).toEqual(body);
      expect(trial.output).toMatchObject({ Status: 201, Data: { id: 7 } });
    });

    it.each([
      [{ status: 500, error: '{"message": "out of order"}' }, 500, 'out of order'],
      [new Error('no route'), -1, 'no route'],
    ])('goes on with what a failure tells', async (failure, Status, StatusText) => {
      send.mockRejectedValue(failure);
      await trial.reach(order).run(ThirdPartySystemService);
      expect(trial.output).toEqual({ Status, StatusText });
    });
  });

  it('waits without a description of the call', async () => {
    await expect(trial.reach(null).run(ThirdPartySystemService)).rejects.toThrow('not found');
    expect(trial.isFinished).toBe(false);
  });
});
