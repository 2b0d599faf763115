import { TestBed } from '@angular/core/testing';
import { SyncContext } from '../../core/entities/sync-context';
import { AttachmentBridge } from '../../platform/plugins/attachment/attachment-bridge';
import { DataService } from '../data/data.service';
import { readAnswer } from '../transport/qv-response';
import type { RequestQueueItem } from './request-queue-item';
import { type Fate, ModelServer, type Received } from './trials/model-server.fixture';
import { Phone } from './trials/phone.fixture';
import { minutes, pass, seconds, sleep, useRealTime, useVirtualTime } from './trials/virtual-time.fixture';

let server: ModelServer;
let phone: Phone;

beforeEach(async () => {
  useVirtualTime();
  readFiles();
  server = new ModelServer();
  phone = new Phone(server);
  for (const call of [5, 6, 7]) server.put('Task', call, { Status: 2 });
  await phone.startAnew();
  server.received.length = 0;
});

afterEach(() => {
  phone.kill();
  useRealTime();
});

const reportState = (call: number, Status = 5) =>
  phone.send('MobileSetCallState', phone.data.update('Task', call, { Status }));

/** Larger than servers commonly take. */
const film: Partial<RequestQueueItem> = {
  body: '<Data></Data>',
  file: { path: 'film.mp4', size: 24_000_000, time: '' },
};
const readFiles = () =>
  vi
    .spyOn(AttachmentBridge.prototype, 'readFile')
    .mockImplementation(async (path) =>
      path === 'gone.jpg' ? Promise.reject(new Error('File does not exist.')) : { data: 'AAAA' },
    );

/** What arrived beside the synchronisations. */
const requests = () => server.arrived.filter((request) => !request.startsWith('MobileData'));

describe('a run of the queue', () => {
  it('synchronises a pending change before the report behind it, and once more behind both', async () => {
    phone.data.updateAndWrite('Task', 5, { Comment: 'Key at the neighbour' });
    await reportState(5);
    await pass(seconds(30));
    expect(server.arrived).toEqual(['MobileData 1', 'MobileSetCallState 1', 'MobileData']);
    await pass(seconds(40));
    expect(server.arrived).toHaveLength(4);
  });

  it('ends a change with the answer to it, whatever the server has made of it', async () => {
    server.takeOver = () => ({ Comment: 'KEY' });
    phone.data.updateAndWrite('Task', 5, { Comment: 'Key ' });
    await reportState(5);
    await reportState(6);
    await pass(seconds(30));
    expect(server.arrived).toEqual([
      'MobileData 1',
      'MobileSetCallState 1',
      'MobileSetCallState 2',
      'MobileData',
    ]);
    expect([phone.call(5)?.Comment, phone.status.localChanges]).toEqual(['KEY', false]);
    server.put('Task', 5, { Comment: 'Office' });
    await pass(minutes(2));
    expect([phone.call(5)?.Comment, server.entities['Task'][5]['Comment']]).toEqual(['Office', 'Office']);
  });

  it('fetches a record whose change the server has ignored', async () => {
    server.takeOver = () => null;
    phone.data.updateAndWrite('Task', 5, { Comment: 'Key' });
    await pass(minutes(3));
    expect(phone.call(5)?.Comment ?? '').toBe('');
  });

  it('lets no state overtake a comment, though it was entered while a synchronisation was under way', async () => {
    server.next('MobileData', { after: seconds(5) });
    await phone.queue.forceSync();
    await pass(seconds(1));
    phone.data.updateAndWrite('Task', 5, { Comment: 'Key' });
    await reportState(5);
    let comment: unknown;
    server.accept = () => void (comment = server.entities['Task'][5]['Comment']);
    await pass(seconds(10));
    expect(comment).toBe('Key');
  });

  it('lets none overtake it either while the database worker is still asked for changes', async () => {
    phone.answerTimeOfWorker = () => 50;
    phone.queue.proceedQueueIfNecessary();
    await pass(25);
    phone.data.updateAndWrite('Task', 5, { Comment: 'Key' });
    void reportState(5);
    await pass(seconds(10));
    expect(server.arrived.slice(0, 2)).toEqual(['MobileData 1', 'MobileSetCallState 1']);
  });

  it('brings news while a refused request waits', async () => {
    server.decideFate = ({ ws }) => (ws === 'MobileSendTimeStamp' ? 77 : 0);
    await phone.send('MobileSendTimeStamp');
    await pass(seconds(10));
    server.put('Task', 8, { Status: 2 });
    await pass(minutes(1));
    expect([phone.queue.requests.length, phone.call(8)?.Status]).toEqual([1, 2]);
  });

  it('takes changes made in another context to the server, and its answer back there', async () => {
    phone.context.next(SyncContext.CustomerBase);
    await pass(seconds(2));
    phone.data.updateAndWrite('Task', 5, { Comment: 'Key' });
    phone.context.next(SyncContext.Default);
    await pass(seconds(5));
    expect(server.entities['Task'][5]).toMatchObject({ Comment: 'Key' });
    expect(phone.status).toMatchObject({ localChanges: false, latestRequestStatus: 'idle' });
    server.received.length = 0;
    await reportState(6);
    await pass(seconds(5));
    expect(server.arrived).toEqual(['MobileSetCallState 1', 'MobileData']);
  });

  it('ends with the latest value of a field that was changed in two contexts', async () => {
    server.decideFate = () => 'offline';
    phone.data.updateAndWrite('Task', 5, { Comment: 'first' });
    phone.context.next(SyncContext.CustomerBase);
    phone.data.updateAndWrite('Task', 5, { Comment: 'second' });
    phone.context.next(SyncContext.Default);
    server.decideFate = () => 0;
    await pass(minutes(2));
    expect(server.entities['Task'][5]).toMatchObject({ Comment: 'second' });
    expect(phone.call(5)).toMatchObject({ Comment: 'second' });
  });

  it('leaves a report that still waits on the screen when a synchronisation knows less', async () => {
    server.decideFate = ({ ws }) => (ws === 'MobileSetCallState' ? { status: 503 } : 0);
    await reportState(5, 5);
    server.put('Task', 5, { Comment: 'Ring twice' });
    await pass(minutes(2));
    expect(phone.call(5)).toMatchObject({ Status: 5, Comment: 'Ring twice' });
    server.decideFate = () => 0;
    await pass(minutes(1));
    expect(requests()).toHaveLength(5);
    expect(phone.queue.requests).toEqual([]);
  });
});

it('news wanted of a context come from it, though changes of another one go first', async () => {
  server.next('MobileData', { after: seconds(5) });
  await phone.queue.forceSync();
  await pass(seconds(1));
  phone.data.updateAndWrite('Task', 5, { Comment: 'Key' });
  void reportState(5);
  phone.context.next(SyncContext.CustomerBase);
  let latest: unknown;
  const contextOf = ({ body }: { body: string }) => JSON.parse(body).SyncContext;
  const syncs = () => server.received.filter(({ ws }) => ws === 'MobileData').map(contextOf);
  void TestBed.inject(DataService)
    .loadCallById(8)
    .then(() => (latest = syncs().at(-1)));
  await pass(seconds(10));
  expect([latest, syncs()]).toEqual(['CustomerBase', ['Default', 'Default', 'CustomerBase']]);
});

it('lets a synchronisation arrive on a slow line, whatever else is asked for meanwhile', async () => {
  server.put('Task', 8, { Status: 2 });
  server.next('MobileData', { over: minutes(3) });
  await phone.queue.forceSync();
  await pass(seconds(170));
  expect(server.arrived).toEqual(['MobileData']);
  await pass(seconds(11));
  expect(phone.call(8)).toMatchObject({ Status: 2 });
});

it('a synchronisation asked for while another one fails begins as soon as that is over', async () => {
  server.next('MobileData', 'lost');
  await phone.queue.forceSync();
  await pass(seconds(1));
  const answers: unknown[] = [];
  void phone.queue.synchronise().then((answer) => answers.push(answer?.success));
  await pass(seconds(41));
  expect(answers).toEqual([true]);
});

it.each([
  ['without entities, where there is no news', {}, true],
  ['with a refusal', { Result: 5, Info: 'busy' }, false],
])('a synchronisation that is answered %s, is one: %j', async (_, body, isDone) => {
  vi.spyOn(server, 'answer').mockImplementation(async (ws) => readAnswer(ws, 200, body));
  const answers: unknown[] = [];
  const synchronised = vi.fn();
  phone.queue.synchronised.subscribe(synchronised);
  void phone.queue.synchronise().then((answer) => answers.push(answer?.success));
  await pass(seconds(5));
  expect([answers, synchronised.mock.calls.length > 0]).toEqual([[isDone], isDone]);
});

describe('changes that the server answers with an error', () => {
  beforeEach(() => {
    for (const call of [5, 6, 8]) server.put('Task', call, { Comment: '', Info: '' });
    phone.data.updateAndWrite('Task', 5, { Comment: 'Key' });
    phone.data.updateAndWrite('Task', 6, { Comment: 'Bell' });
    void phone.send('MobileSendTimeStamp');
  });
  const failFor = (call: number, fate: Fate) => {
    server.decideFate = ({ ws, body }) =>
      ws === 'MobileData' && call in (JSON.parse(body).Entities.Task?.Changes ?? {}) ? fate : 0;
  };
  const commentAtOffice = (call: number) => server.entities['Task'][call]['Comment'];
  const outcome = () => [
    phone.call(8)?.Nr,
    commentAtOffice(6),
    requests(),
    phone.givenUp.length,
    phone.call(5)?.Comment ?? '',
  ];

  it.each<[string, Fate, number, string]>([
    ['are given up when they are refused for minutes', 'fault', 1, ''],
    ['wait on while the server stumbles over them', { status: 500 }, 0, 'Key'],
  ])('%s, and keep nothing else away from the office', async (_, fate, givenUp, comment) => {
    failFor(5, fate);
    await pass(minutes(2));
    expect(outcome()).toEqual([8, '', [], 0, 'Key']);
    await pass(minutes(3));
    expect(outcome()).toEqual([8, 'Bell', ['MobileSendTimeStamp 1'], givenUp, comment]);
  });

  it('are tried once a minute, also after a restart, and arrive as they are by then', async () => {
    failFor(5, { status: 500 });
    await pass(minutes(5));
    phone.kill();
    await phone.startAnew();
    phone.data.updateAndWrite('Task', 5, { Info: 'Ring twice' });
    await pass(minutes(3));
    expect([phone.status.numOfHeldUp, phone.status.localChanges, commentAtOffice(5)]).toEqual([1, false, '']);
    server.decideFate = () => 0;
    await pass(minutes(1.5));
    expect(server.entities['Task'][5]).toMatchObject({ Comment: 'Key', Info: 'Ring twice' });
    expect([phone.queue.requests, phone.givenUp]).toEqual([[], []]);
  });

  it('are given up after a day, with the name of their call', async () => {
    server.put('Task', 5, { Id: 'C-5' });
    failFor(5, { status: 500 });
    await pass(minutes(23 * 60));
    expect(phone.alerts).toEqual([]);
    await pass(minutes(70));
    expect(phone.alerts).toEqual([expect.objectContaining({ subject: 'C-5: Key' })]);
    expect([phone.call(5)?.Comment ?? '', phone.queue.requests]).toEqual(['', []]);
  });

  it('go before what is entered behind them once the server is back after an hour', async () => {
    server.decideFate = () => ({ status: 502 });
    await pass(minutes(60.5));
    server.decideFate = () => 0;
    const comments: unknown[] = [];
    server.accept = () => void comments.push(commentAtOffice(5));
    void reportState(5);
    await pass(minutes(2));
    expect([comments, phone.givenUp]).toEqual([['Key', 'Key'], []]);
  });

  it('keep neither requests nor the technician waiting while no synchronisation gets through', async () => {
    server.decideFate = ({ ws }) => (ws === 'MobileData' ? { status: 500 } : 0);
    await pass(minutes(5));
    expect([requests(), phone.status.requests, phone.status.numOfHeldUp]).toEqual([
      ['MobileSendTimeStamp 1'],
      ['MobileData'],
      1,
    ]);
  });

  it('are over as soon as the technician agrees to lose them', async () => {
    server.decideFate = ({ body }) => (body.includes('"Changes"') ? { status: 500 } : 0);
    await pass(minutes(5));
    phone.queue.giveUp(phone.queue.setAside);
    expect(await phone.queue.countPending()).toBe(0);
    await pass(minutes(1));
    expect([phone.call(5)?.Comment, phone.call(6)?.Comment]).toEqual(['', '']);
  });

  it.each<[string, Fate, unknown[]]>([
    ['reach the office', 0, ['Key', []]],
    ['are told to the technician', 'fault', ['', [expect.objectContaining({ subject: 'Key' })]]],
  ])('%s when it has given the call away while the server stumbled', async (_, fate, expected) => {
    failFor(5, fate);
    server.next('MobileData', { status: 500 });
    server.givenAway.add('5');
    await pass(minutes(5));
    expect(phone.call(5)).toBeNull();
    expect([commentAtOffice(5), phone.alerts]).toEqual(expected);
    expect(phone.queue.requests).toEqual([]);
  });

  it('take nothing along that was entered since and that no request tells yet', async () => {
    failFor(5, { status: 500 });
    phone.data.draft('Task', [5], { Comment: 'Key at the neighbour' });
    await pass(minutes(1));
    server.put('Task', 5, { Info: 'Ring twice' });
    await pass(minutes(1));
    expect(phone.call(5)).toMatchObject({ Comment: 'Key at the neighbour', Info: 'Ring twice' });
  });

  it.each<[string, Fate[]]>([
    ['HTTP 502', [{ status: 502 }, { status: 502 }]],
    ['a fault', ['fault', 'fault']],
    ['HTTP 502 also without them', [{ status: 502 }, { status: 502 }, { status: 502 }]],
  ])(
    'go before the request behind them when two tries, minutes apart, met %s',
    async (_, [first, ...then]) => {
      server.next('MobileData', first, 'offline');
      await pass(seconds(1));
      sleep(minutes(10));
      server.next('MobileData', ...then);
      let comment: unknown;
      server.accept = () => void (comment = commentAtOffice(5));
      await pass(minutes(2));
      expect([comment, requests(), phone.givenUp]).toEqual(['Key', ['MobileSendTimeStamp 1'], []]);
    },
  );
});

describe('a server that never takes one kind of value, with a new one at each stop', () => {
  const stops = [...Array(65).keys()].map((stop) => 100 + stop);
  const commentsIn = ({ ws, body }: Received): unknown[] => {
    const changes = ws === 'MobileData' ? (JSON.parse(body).Entities.Task?.Changes ?? {}) : {};
    return Object.values<{ Comment?: unknown }>(changes).flatMap(({ Comment }) => Comment ?? []);
  };
  const visit = async (stop: number) => {
    phone.data.updateAndWrite('Task', stop, { Comment: `Note ${stop}` });
    await reportState(stop);
    await pass(minutes(2));
  };

  beforeEach(async () => {
    for (const stop of stops) server.put('Task', stop, { Status: 2, Comment: '' });
    await pass(minutes(1));
  });

  it.each<[string, Fate]>([
    ['stumbles over it', { status: 500 }],
    ['refuses it', 'fault'],
  ])('gets all else at once after some minutes, where it %s', async (_, fate) => {
    server.decideFate = (request) => (commentsIn(request).length ? fate : 0);
    const arrived: number[] = [];
    for (const stop of stops.slice(0, 5)) {
      await visit(stop);
      arrived.push(requests().length);
    }
    expect(arrived).toEqual([0, 2, 3, 4, 5]);
  });

  it('is asked once a minute to take one of them, and gets all as soon as it does', async () => {
    server.decideFate = (request) => (commentsIn(request).length ? { status: 500 } : 0);
    for (const stop of stops) await visit(stop);
    server.received.length = 0;
    await pass(minutes(10));
    const tried = server.received.flatMap(commentsIn);
    expect([tried.length, new Set(tried).size]).toEqual([10, 10]);
    server.decideFate = () => 0;
    await pass(minutes(2));
    expect(stops.filter((stop) => !server.entities['Task'][stop]['Comment'])).toEqual([]);
  });

  it('has a day to take each, however many wait for their turn', async () => {
    server.decideFate = (request) => (commentsIn(request).length ? { status: 500 } : 0);
    for (const stop of stops) phone.data.updateAndWrite('Task', stop, { Comment: `Note ${stop}` });
    await pass(minutes(23 * 60));
    expect(phone.givenUp).toEqual([]);
    await pass(minutes(4 * 60));
    expect(phone.givenUp).toHaveLength(stops.length);
  });
});

describe('a failed request', () => {
  it('is tried again behind a synchronisation, and then at each next occasion, in its place', async () => {
    server.next('MobileSetCallState', 'lost', 'answerLost', { status: 500 });
    await reportState(5);
    void reportState(6);
    await pass(minutes(5));
    expect(requests()).toEqual([
      'MobileSetCallState 1',
      'MobileSetCallState 1',
      'MobileSetCallState 1',
      'MobileSetCallState 2',
    ]);
  });

  it.each([
    ['MobileSendTimeStamp', 11403],
    ['MobileSendReportData', 5],
    ['MobileMaterialBooking', 1],
  ])('counts as done for %s refused with %i', async (ws, result) => {
    server.next(ws, result);
    await phone.send(ws);
    await pass(minutes(2));
    expect(requests()).toEqual([`${ws} 1`]);
    expect(phone.answers.map(({ response }) => response.result)).toEqual([result]);
  });

  it('is tried twice and no more when it is a receipt that an older server has no service for', async () => {
    server.decideFate = ({ ws }) => (ws === 'ConfirmNotification' ? { status: 404 } : 0);
    void phone.send('ConfirmNotification');
    void reportState(5);
    await pass(seconds(5));
    expect(requests()).toEqual(['ConfirmNotification 1', 'ConfirmNotification 1', 'MobileSetCallState 2']);
    expect([phone.queue.requests, phone.givenUp]).toEqual([[], []]);
  });

  it('lets everything pass but other files when it is a file that does not get through', async () => {
    server.decideFate = ({ ws }) => (ws === 'AddAttachment' ? 'lost' : 0);
    void phone.send('AddAttachment');
    void phone.send('AddAttachment');
    void reportState(5);
    await pass(minutes(5));
    expect(requests()).toEqual(['MobileSetCallState 3']);
    server.decideFate = () => 0;
    await pass(minutes(2));
    expect(requests()).toEqual(['MobileSetCallState 3', 'AddAttachment 1', 'AddAttachment 2']);
  });

  it('is given up when it is a film that a server within reach keeps cutting off, never when it is a photo', async () => {
    server.decideFate = ({ ws }) => (ws === 'AddAttachment' ? 'offline' : 0);
    void phone.send('AddAttachment', {}, film);
    void phone.send('AddAttachment', {}, { body: 'photo' });
    await pass(minutes(10));
    expect(phone.givenUp).toHaveLength(1);
    expect(phone.queue.toArray().map(({ body }) => body)).toEqual(['photo']);
  });

  it('is not given up when it is a film whose way is cut off by a network that comes and goes', async () => {
    server.decideFate = ({ ws }) => {
      if (ws !== 'AddAttachment') return 0;
      phone.queue.proceedQueueIfNecessary();
      return 'lost';
    };
    void phone.send('AddAttachment', {}, film);
    await pass(minutes(10));
    expect(phone.givenUp).toEqual([]);
  });

  it('takes every state of the same call along when the server does not want the call', async () => {
    server.decideFate = ({ ws, id }) => (ws === 'MobileSetCallState' && id === 1 ? 11000 : 0);
    void reportState(5, 4);
    void reportState(6, 4);
    void reportState(5, 5);
    void phone.send('MobileSendTimeStamp');
    await pass(seconds(10));
    expect(requests()).toEqual([
      'MobileSetCallState 1',
      'MobileSetCallState 1',
      'MobileSetCallState 2',
      'MobileSendTimeStamp 4',
    ]);
    expect(phone.disk.read('requests')).toEqual([]);
  });

  it('takes no later state along when it was too late itself: only the answer to it may have been lost', async () => {
    const states: number[] = [];
    server.accept = ({ ws, body }) => {
      const state = ws === 'MobileSetCallState' ? Number(body) : 0;
      if (state && state <= Math.max(0, ...states)) return 11005;
      if (state) states.push(state);
      return {};
    };
    const report = (Status: number) =>
      phone.send('MobileSetCallState', phone.data.update('Task', 5, { Status }), { body: String(Status) });
    server.next('MobileSetCallState', 'answerLost');
    for (const state of [4, 5, 6]) void report(state);
    await pass(minutes(5));
    expect([states, phone.queue.requests]).toEqual([[4, 5, 6], []]);
  });

  it('takes its file along when it leaves, and is given up when that is gone', async () => {
    for (const path of ['gone.jpg', 'a.jpg'])
      await phone.send('AddAttachment', {}, { body: '<Data></Data>', file: { path, size: 3, time: '' } });
    await phone.send('MobileSendTimeStamp');
    await pass(minutes(5));
    expect(phone.givenUp.map(({ request }) => request.file?.path)).toEqual(['gone.jpg']);
    expect(requests()).toEqual(['MobileSendTimeStamp 3', 'AddAttachment 2']);
    expect(server.received.find(({ ws }) => ws === 'AddAttachment')?.body).toBe('<Data>AAAA</Data>');
  });

  it.each(['Break', 'AddAttachment', 'MobileSendSignature'])(
    'is given up when it is %s and refused again after minutes, never for an error or a lost line',
    async (ws) => {
      const body = '<Name>a.jpg</Name><Data>AAAAAAAA</Data>';
      server.next(ws, 'lost', { status: 500 }, 'fault', { status: 413 }, 77, 78);
      await phone.send(ws, {}, { body });
      await phone.send('MobileSendTimeStamp');
      await pass(minutes(3.5));
      expect(phone.givenUp).toEqual([]);
      await pass(minutes(1));
      expect(phone.givenUp.map(({ response }) => response.result)).toEqual([78]);
      expect(requests()).toContain('MobileSendTimeStamp 2');
      const line = phone.log.find((text) => text.includes(`request ${ws} refused for good | result 78`));
      expect(line).toContain(ws === 'AddAttachment' ? 'a.jpg (6 bytes)' : body);
    },
  );

  it.each([
    ['MobileSetCallState', 11101],
    ['MobileSetCallState', 11107],
    ['Break', 11000],
  ])('is given up at once when it is %s refused twice with %i', async (ws, result) => {
    server.next(ws, result, result);
    await phone.send(ws);
    await pass(seconds(10));
    expect(phone.givenUp).toHaveLength(1);
    expect(phone.queue.requests).toEqual([]);
  });

  it('gives way when the office has deleted the tour that it tells of, and may still arrive for some minutes', async () => {
    server.entities['TourData'] = { 7: { Nr: 7 } };
    void TestBed.inject(DataService).registerEntities(['TourData']);
    await pass(seconds(5));
    server.entities['TourData'] = {};
    server.deleted['TourData'] = ['7'];
    server.received.length = 0;
    server.decideFate = ({ ws }) => (ws === 'MobileSendTimeStamp' ? 11399 : 0);
    const sendTimeStamp = () => phone.send('MobileSendTimeStamp', { TourData: { 7: { Status: 48 } } });
    for (const send of [sendTimeStamp, sendTimeStamp, () => reportState(5)]) void send();
    await pass(seconds(5));
    expect(requests()).toEqual(['MobileSendTimeStamp 1', 'MobileSetCallState 3', 'MobileSendTimeStamp 1']);
    server.decideFate = () => 0;
    await pass(minutes(2));
    expect([phone.queue.requests, phone.givenUp]).toEqual([[], []]);
  });

  it('counts only refusals: the first one after a lost line drops no state', async () => {
    server.next('MobileSetCallState', 'lost', 11000);
    await reportState(5);
    await pass(minutes(3));
    expect([requests().length, phone.givenUp]).toEqual([2, []]);
  });

  it('has more time the longer it is', async () => {
    server.next('AddAttachment', { after: seconds(70) });
    await phone.send('AddAttachment', {}, { body: 'A'.repeat(800_000) });
    await pass(seconds(55));
    phone.queue.proceedQueueIfNecessary();
    await pass(minutes(1));
    expect(requests()).toEqual(['AddAttachment 1']);
  });

  it('does not hold up the work behind it for an hour when it is a film that the server goes silent over', async () => {
    server.next('AddAttachment', 'neverEnds');
    void phone.send('AddAttachment', {}, film);
    void reportState(5);
    await pass(minutes(12));
    expect(requests()).toEqual(['AddAttachment 1', 'AddAttachment 1', 'MobileSetCallState 2']);
  });
});

it.each([11000, 11101])(
  'the screens show a call as the server knows it once its new state is refused for good with %i',
  async (result) => {
    phone.data.updateAndWrite('Task', 5, { Comment: 'Key' });
    server.next('MobileSetCallState', result, result);
    await reportState(5);
    expect(phone.call(5)).toMatchObject({ Status: 5 });
    await pass(seconds(10));
    expect(phone.call(5)).toMatchObject({ Status: 2, Comment: 'Key' });
  },
);

it('goes on at once when the network comes back while something sent without it is still being lost', async () => {
  server.next('First', 'offline');
  server.next('MobileData', 'lost');
  await phone.send('First');
  await pass(seconds(10));
  phone.queue.proceedQueueIfNecessary();
  await pass(seconds(35));
  expect(requests()).toEqual(['First 1']);
});

it('asks the browser to clear away no work, however little room there is', async () => {
  const persist = vi.fn(async () => true);
  vi.stubGlobal('navigator', { onLine: true, storage: { persist } });
  phone.kill();
  await phone.startAnew();
  expect(persist).toHaveBeenCalledOnce();
});

describe('a request that the server always answers with an error, though it takes everything else', () => {
  const sendTimeStamp = (tour: number) =>
    phone.send('MobileSendTimeStamp', { TourData: { [tour]: { Status: 48 } } });
  let error: Fate;

  beforeEach(() => {
    error = { status: 500 };
    server.decideFate = ({ ws }) => (ws === 'MobileRegisterService' ? error : 0);
    void phone.send('MobileRegisterService', {}, { body: '<CallNr>5</CallNr>' });
  });

  it.each([404, 415, 422, 500])(
    'holds up only what builds on it after some minutes of HTTP %i, and goes first as soon as it can',
    async (status) => {
      error = { status };
      void reportState(5, 6);
      void reportState(6, 4);
      void phone.send('MobileSetLoadStatus', {}, { body: '<Deliveries><Delivery><Nr>5</Nr></Delivery>' });
      void sendTimeStamp(1);
      void reportState(6, 5);
      await pass(minutes(2));
      expect(new Set(requests())).toEqual(new Set(['MobileRegisterService 1']));
      await pass(minutes(3));
      const passed = ['MobileSetCallState 3', 'MobileSendTimeStamp 5', 'MobileSetCallState 6'];
      expect(requests().filter((request) => request !== 'MobileRegisterService 1')).toEqual(passed);
      expect(phone.status).toMatchObject({ numOfHeldUp: 3, latestRequestStatus: 'idle' });

      server.received.length = 0;
      error = 0;
      await pass(minutes(1.5));
      expect(requests()).toEqual([
        'MobileRegisterService 1',
        'MobileSetCallState 2',
        'MobileSetLoadStatus 4',
      ]);
    },
  );

  it('holds up the later time stamps of its own tour, and of no other, when it is one itself', async () => {
    server.decideFate = ({ ws, id }) => (ws === 'MobileSendTimeStamp' && id === 2 ? error : 0);
    for (const tour of [1, 1, 2]) void sendTimeStamp(tour);
    await pass(minutes(5));
    expect([requests().at(-1), phone.queue.requests.map(({ index }) => index)]).toEqual([
      'MobileSendTimeStamp 2',
      [2, 3],
    ]);
    expect(requests()).toContain('MobileSendTimeStamp 4');
  });

  it('is tried once a minute, also after a restart, whatever else is sent', async () => {
    await pass(minutes(5));
    phone.kill();
    await phone.startAnew();
    await pass(minutes(1));
    server.received.length = 0;
    for (let states = 1; states <= 10; states++) {
      await reportState(6, 4 + (states % 2));
      await pass(seconds(30));
    }
    const tries = requests().filter((request) => request.startsWith('MobileRegisterService'));
    expect([requests().length, tries.length]).toEqual([15, 5]);
  });

  it('lets material go in its turn, also after a restart and with nothing behind it', async () => {
    await pass(minutes(5));
    phone.kill();
    await phone.startAnew();
    server.received.length = 0;
    void phone.send('MobileMaterialOrder', { MaterialOrder: { '-1': { NR: -1 } } });
    await pass(minutes(2));
    expect(requests()).toContain('MobileMaterialOrder 2');
  });

  it.each([
    ['other work gets through', 'MobileRegisterService'],
    ['it takes no photos alone', 'AddAttachment'],
  ])('lets material go before what comes behind it while %s', async (_, stumblingBlock) => {
    server.decideFate = ({ ws }) => (ws === stumblingBlock ? error : 0);
    void phone.send('AddAttachment');
    await pass(minutes(5));
    if (stumblingBlock === 'MobileRegisterService') await reportState(6, 4);
    await pass(minutes(2));
    server.received.length = 0;
    void phone.send('MobileMaterialBooking', { MaterialPosting: { '-1': { NR: -1 } } });
    void reportState(6, 6);
    await pass(seconds(5));
    expect(requests().map((request) => request.split(' ')[0])).toEqual([
      'MobileMaterialBooking',
      'MobileSetCallState',
    ]);
  });

  it('is no reason to send a film again and again that is too large for the server', async () => {
    await pass(minutes(5));
    server.decideFate = ({ ws }) =>
      ws === 'AddAttachment' ? { status: 413 } : ws === 'MobileRegisterService' ? error : 0;
    void phone.send('AddAttachment');
    await pass(minutes(10));
    expect(phone.givenUp.map(({ request }) => request.ws)).toEqual(['AddAttachment']);
  });

  it('never looks as if the server were out of reach, whenever somebody asks', async () => {
    await pass(minutes(5));
    const seen = new Set<string>();
    for (let turn = 0; turn < 20; turn++) {
      phone.queue.proceedQueueIfNecessary();
      await pass(seconds(3));
      seen.add(phone.status.latestRequestStatus);
    }
    expect(seen).not.toContain('fail');
  });

  it('is not dropped for a weekend in which nobody tried', async () => {
    await pass(seconds(20));
    phone.kill();
    await pass(minutes(62 * 60));
    await phone.startAnew();
    await pass(minutes(30));
    expect([phone.givenUp, phone.status.numOfHeldUp]).toEqual([[], 1]);
  });

  it('is no excuse for what another call is refused: the technician is told, and sees what the server knows', async () => {
    server.accept = ({ ws }) => (ws === 'MobileSetCallState' ? 11000 : undefined);
    await pass(minutes(5));
    await reportState(6);
    await pass(minutes(2));
    expect([
      phone.givenUp.map(({ request }) => request.ws),
      phone.alerts.length,
      phone.call(6)?.Status,
    ]).toEqual([['MobileSetCallState'], 1, 2]);
  });

  it('is dropped after a day, with a word to the technician, and what waited for it goes', async () => {
    void reportState(5);
    await pass(minutes(23 * 60));
    expect([phone.givenUp, phone.alerts, phone.queue.requests.length]).toEqual([[], [], 2]);
    await pass(minutes(70));
    expect(phone.givenUp.map(({ request }) => request.ws)).toEqual(['MobileRegisterService']);
    expect(phone.alerts).toHaveLength(1);
    expect(requests().at(-1)).toBe('MobileSetCallState 2');
  });

  it('is dropped when the technician agrees to lose it, and stands in the log', async () => {
    void reportState(5);
    await pass(minutes(5));
    phone.queue.giveUp(phone.queue.setAside);
    phone.queue.proceedQueueIfNecessary();
    await pass(seconds(5));
    expect([requests().at(-1), phone.queue.requests]).toEqual(['MobileSetCallState 2', []]);
    expect(phone.log.join()).toContain("MobileRegisterService | body: '<CallNr>5</CallNr>'");
  });

  it.each<[string, Fate]>([
    ['fails to synchronise as well', { status: 500 }],
    ['is out of reach', 'offline'],
  ])('keeps its place while the server %s', async (_, fate) => {
    server.decideFate = () => fate;
    void reportState(6);
    await pass(minutes(60));
    expect([requests().filter((request) => request.endsWith('2')), phone.status.numOfHeldUp]).toEqual([
      [],
      0,
    ]);
  });
});

describe('a restart', () => {
  it('sends what was left, numbered anew, in order and once', async () => {
    server.decideFate = () => ({ status: 503 });
    for (const ws of ['A', 'B', 'C', 'D', 'E', 'F', 'G', 'H', 'I']) void phone.send(ws);
    await pass(seconds(1));
    phone.kill();
    const left = phone.disk.read('requests').filter(({ index }) => index === 3 || index === 9);
    phone.disk.replaceRequests(left.reverse());
    server.decideFate = () => 0;
    await phone.startAnew();
    await pass(minutes(2));
    expect(requests().slice(-2)).toEqual(['C 1', 'I 2']);
    expect(phone.disk.read('requests')).toEqual([]);
  });

  it('waits for the stored requests, and reads them again when that failed', async () => {
    server.decideFate = () => 'lost';
    await phone.send('First');
    phone.kill();
    server.decideFate = () => 0;
    phone.disk.failNextReads('requests', 2);
    await phone.startAnew();
    void phone.send('Second');
    phone.queue.proceedQueueIfNecessary();
    await pass(seconds(4));
    expect(requests()).toEqual([]);
    await pass(seconds(10));
    expect(requests()).toEqual(['First 1', 'Second 2']);
  });
});

it('stores what is entered after a photo that finds no room on the device', async () => {
  server.decideFate = () => 'offline';
  phone.disk.room = 20_000;
  const photo = phone.send('AddAttachment', {}, { body: 'x'.repeat(30_000) });
  await pass(seconds(5));
  const state = reportState(5);
  await pass(seconds(5));
  expect(await Promise.all([photo, state])).toEqual([false, true]);
  phone.kill();
  await phone.startAnew();
  expect(phone.queue.toArray().map(({ ws }) => ws)).toEqual(['MobileSetCallState']);
});

describe('material', () => {
  const order = () => phone.send('MobileMaterialOrder', { MaterialOrder: { '-1': { NR: -1 } } });
  const outcomes = () => phone.answers.map(({ response }) => response.httpStatus);

  it.each<[string, Fate]>([
    ['the application ends', 'neverEnds'],
    ['the answer is lost', 'answerLost'],
    ['a gateway answers', { status: 502 }],
  ])('is not ordered again when %s while it is under way, and counts as unanswered', async (_, fate) => {
    server.next('MobileMaterialOrder', fate);
    await order();
    await pass(seconds(5));
    if (fate === 'neverEnds') {
      phone.kill();
      await phone.startAnew();
    }
    await pass(minutes(2));
    expect([requests(), outcomes()]).toEqual([['MobileMaterialOrder 1'], [0]]);
    expect(phone.disk.read('requests')).toEqual([]);
  });

  it.each<[string, Fate]>([
    ['no network', 'offline'],
    ['a bar of reception that lets nothing through', 'lost'],
    ['a gateway that does not reach the server', { status: 502 }],
    ["the login page of somebody else's network", { status: 200 }],
  ])('waits with the end of the call while there is only %s', async (_, fate) => {
    server.decideFate = () => fate;
    void order();
    void reportState(5, 6);
    await pass(minutes(10));
    const told = phone.answers.filter(({ request }) => request.ws === 'MobileMaterialOrder');
    expect([requests(), phone.queue.requests.length, told]).toEqual([[], 2, []]);
    server.decideFate = () => 0;
    await pass(minutes(2));
    expect(requests()).toEqual(['MobileMaterialOrder 1', 'MobileSetCallState 2']);
  });

  it.each([401, 403])('waits for the login after HTTP %i', async (status) => {
    server.next('MobileMaterialOrder', { status }, { status });
    await order();
    await pass(minutes(2));
    expect([requests().length, phone.queue.requests]).toEqual([3, []]);
  });
});

describe('a phone that slept', () => {
  it('sends a request again whose answer it lost, and removes no other for it', async () => {
    server.next('First', 'neverEnds');
    await phone.send('First');
    await phone.send('Second');
    sleep(minutes(20));
    await phone.queue.forceSync();
    await pass(seconds(10));
    expect(requests()).toEqual(['First 1', 'First 1', 'Second 2']);
    expect(phone.log.join()).toContain('QueueStuckError: [RequestQueue] proceedQueue was running 1200 sec');
  });

  it('takes the late answer for the request that it answers', async () => {
    server.next('First', { after: seconds(20) });
    await phone.send('First');
    await phone.send('Second');
    sleep(seconds(55));
    server.next('First', 'neverEnds');
    await phone.queue.forceSync();
    await pass(minutes(3));
    expect(requests()).toEqual(['First 1', 'First 1', 'Second 2']);
    expect(phone.answers.map(({ request }) => request.ws)).toEqual(['First', 'Second']);
  });
});

describe('a logout', () => {
  it('leaves nothing of the last user to the next one', async () => {
    server.decideFate = () => 'lost';
    phone.data.updateAndWrite('Task', 5, { Comment: 'Mine' }, { immediateWrite: true });
    await reportState(5);
    await pass(seconds(20));
    await TestBed.inject(DataService).deleteAll(true);
    expect(phone.disk.read('requests')).toEqual([]);
    phone.answers.length = 0;
    server.decideFate = () => 0;
    void TestBed.inject(DataService).registerEntities(['Task']);
    await pass(minutes(3));
    expect(requests()).toEqual([]);
    expect(server.received.map(({ body }) => body).join()).not.toContain('Mine');
    expect(phone.answers).toEqual([]);
  });
});

describe('a newer report', () => {
  const about = { CallNr: 7, ReportType: 1 };
  const report = (payload: { SignatureId?: number }) =>
    phone.send('MobileSendSignature', {}, { payload: { ...about, ...payload } });

  it('replaces the one that still waits, and a signature only its own', async () => {
    server.decideFate = () => ({ status: 503 });
    await phone.send('MobileSendTimeStamp');
    for (const SignatureId of [2, 3, 3]) {
      await report({ SignatureId });
      await pass(seconds(1));
    }
    expect(phone.queue.toArray().map(({ payload }) => payload?.SignatureId)).toEqual([undefined, 2, 3]);
    await report({});
    expect(phone.queue.requests).toHaveLength(2);
  });

  it('takes back the signatures that it has no more', async () => {
    server.decideFate = () => ({ status: 503 });
    for (const ReportType of [1, 2])
      await phone.send(
        'MobileSendSignature',
        {},
        { payload: { ...about, ReportType, SignatureId: ReportType } },
      );
    await pass(seconds(1));
    await phone.send('MobileSendReportData', {}, { payload: about });
    const waiting = phone.queue.toArray().map(({ ws, payload }) => `${ws} ${payload?.ReportType}`);
    expect(waiting).toEqual(['MobileSendSignature 2', 'MobileSendReportData 1']);
  });
});

describe('an application killed at any step', () => {
  /** Lets a call be worked on while the application dies after so many steps of disk and network. */
  async function workAndDie(steps: number) {
    server.received.length = 0;
    phone.killAfterSteps(steps);
    const stored: string[] = [];
    phone.data.updateAndWrite('Task', 5, { Comment: `Key ${steps}` });
    void phone.send('MobileSendTimeStamp').then(() => stored.push('MobileSendTimeStamp'));
    void reportState(5).then(() => stored.push('MobileSetCallState'));
    await pass(seconds(10));
    const hasDied = !phone.isRunning;
    if (hasDied) await phone.startAnew();
    await pass(minutes(2));
    const arrived = requests().map((request) => request.split(' ')[0]);
    return { hasDied, arrived, missing: stored.filter((ws) => !arrived.includes(ws)) };
  }

  it('loses nothing that was stored, and repeats at most the request that was under way', async () => {
    let steps = 0;
    let hasDied = true;
    while (hasDied) {
      const work = await workAndDie(++steps);
      expect(work.missing, `died after step ${steps}`).toEqual([]);
      expect(work.arrived.length - new Set(work.arrived).size).toBeLessThanOrEqual(1);
      expect(server.entities['Task'][5]['Comment']).toBe(phone.call(5)?.Comment);
      hasDied = work.hasDied;
    }
    expect(steps).toBeGreaterThan(15);
  });
});
