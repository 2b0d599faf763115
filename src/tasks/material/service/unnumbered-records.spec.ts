import { TestBed } from '@angular/core/testing';
import { Store } from '@ngxs/store';
import type { MaterialOrder, MaterialPosting } from '../../../core/entities/entity-types';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { OxelEngineState } from '../../../engine/state/oxel-engine.state';
import { withStateStorage } from '../../../engine/state/state-storage';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import { FinishActivity, StartRootProcess, UpdateDefinitions } from '../../../state/oxel/oxel-engine.actions';
import { ANSWER_HANDLERS } from '../../../sync/answers/answer-handler';
import { DataService } from '../../../sync/data/data.service';
import { ModelServer } from '../../../sync/queue/trials/model-server.fixture';
import { Phone } from '../../../sync/queue/trials/phone.fixture';
import {
  minutes,
  pass,
  seconds,
  useRealTime,
  useVirtualTime,
} from '../../../sync/queue/trials/virtual-time.fixture';
import { MaterialAnswers } from './material-answers';

type Kind = 'MaterialPosting' | 'MaterialOrder';

const messages = {
  MaterialPosting: { ws: 'MobileMaterialBooking', number: 'BookingNr' },
  MaterialOrder: { ws: 'MobileMaterialOrder', number: 'OrderNr' },
} as const;

describe('What is entered on a record that the office has yet to number', () => {
  let server: ModelServer;
  let phone: Phone;
  /** What the device held of the engine when the application ended: timers of the trial go on. */
  let engineAtEnd: string;
  const store = () => TestBed.inject(Store);
  const step = () => store().selectSnapshot(selectCurrentActivity())!;

  const finishStep = () => store().dispatch(new FinishActivity(step().guid));

  async function start(): Promise<void> {
    await Promise.all([phone.start(), pass(seconds(3))]);
  }

  /** The technician has tapped the one record that was made here. */
  async function chooseRecord(kind: Kind): Promise<void> {
    localStorage.clear();
    server = new ModelServer();
    server.entities[kind] = {};
    server.accept = ({ ws }) => {
      if (ws !== messages[kind].ws) return;
      server.put(kind, 71, { Quantity: 2 });
      return { [messages[kind].number]: 71 };
    };
    phone = new Phone(server);
    const kill = phone.kill.bind(phone);
    phone.kill = () => {
      if (phone.isRunning) engineAtEnd = localStorage.getItem('oxel')!;
      kill();
    };
    phone.engine = OxelEngineState;
    const load = async () => MaterialAnswers;
    phone.providers.push(withStateStorage(['oxel', 'app']), {
      provide: ANSWER_HANDLERS,
      useValue: { MobileMaterialOrder: load, MobileMaterialBooking: load },
    });
    await start();
    const day = processOf(
      'Process_Day',
      { impl: 'root-process' },
      'Start > User_List > User_Before > Call_A:Sub_Record > User_After > End',
    );
    const ofRecord = processOf('Sub_Record', { configs: { mainEntity: kind } }, 'Start > User_Form > End');
    const rootElements = workflowOf(day, ofRecord);
    const requiredEntities = { Task: {}, [kind]: {} };
    store().dispatch([
      new UpdateDefinitions({ rootElements, requiredEntities }, 1, 1),
      new StartRootProcess(),
    ]);
    void TestBed.inject(DataService).registerEntities([kind]);
    await pass(seconds(5));
    phone.data.draftNew(kind, [{ NR: -1, ID: '-1', Quantity: 2 }]);
    store().dispatch(new FinishActivity(step().guid, { Id: 'open', activeEntity: kind }, -1));
  }

  /** A process of the workflow stands on it. */
  async function openRecord(kind: Kind): Promise<void> {
    await chooseRecord(kind);
    finishStep();
  }

  /** As a form does with the record that its process stands on. */
  function enter(kind: Kind, fields: Partial<MaterialPosting & MaterialOrder>): void {
    const id = phone.data.getActiveId({ parentGuid: step().parentGuid }, kind);
    if (id !== null) phone.data.updateAndWrite(kind, id, fields);
  }

  async function book(kind: Kind): Promise<void> {
    const record = phone.data.getById(kind, -1)!;
    await phone.send(messages[kind].ws, { [kind]: { [-1]: record } });
  }

  const toldOfTemporary = () =>
    server.received.filter(({ ws, body }) => ws === 'MobileData' && body.includes('"-1"'));

  beforeEach(() => useVirtualTime());
  afterEach(() => {
    phone.kill();
    useRealTime();
  });

  it.each<Kind>(['MaterialPosting', 'MaterialOrder'])(
    'arrives under its number: %s, entered before it is sent, on its way and with the form still open',
    async (kind) => {
      await openRecord(kind);
      enter(kind, { Quantity: 3 });
      await Promise.all([phone.queue.forceSync(), pass(seconds(5))]);
      server.next(messages[kind].ws, { after: seconds(10) });
      void book(kind);
      await pass(seconds(5));
      enter(kind, { Quantity: 4 });
      expect(server.entities[kind]).toEqual({ 71: expect.objectContaining({ Quantity: 2 }) });
      await pass(seconds(20));
      expect(server.entities[kind]).toEqual({ 71: expect.objectContaining({ Quantity: 4 }) });
      enter(kind, { ID: 'as printed' });
      await Promise.all([phone.queue.forceSync(), pass(seconds(5))]);
      expect(server.entities[kind]).toEqual({
        71: expect.objectContaining({ Quantity: 4, ID: 'as printed' }),
      });
      expect([toldOfTemporary(), phone.alerts]).toEqual([[], []]);
    },
  );

  it('arrives wherever the application ends, or the technician is told that the booking failed', async () => {
    for (let steps = 1; steps <= 20; steps++) {
      await openRecord('MaterialPosting');
      enter('MaterialPosting', { Quantity: 3 });
      await pass(seconds(1));
      phone.killAfterSteps(steps);
      void book('MaterialPosting');
      await pass(seconds(2));
      phone.kill();
      localStorage.setItem('oxel', engineAtEnd);
      await start();
      // The workflow begins a step anew that had not reported.
      const isLeft = phone.data.getById('MaterialPosting', -1) && !phone.queue.requests.length;
      if (isLeft) void book('MaterialPosting');
      await pass(minutes(1));
      enter('MaterialPosting', { ID: 'as printed' });
      await Promise.all([phone.queue.forceSync(), pass(seconds(5))]);
      if (!phone.alerts.length)
        expect(server.entities['MaterialPosting'], `killed after ${steps} steps`).toEqual({
          71: expect.objectContaining({ Quantity: 3, ID: 'as printed' }),
        });
      expect(toldOfTemporary()).toEqual([]);
      phone.kill();
    }
  });

  it('arrives also when the number comes before the process on the record begins', async () => {
    await chooseRecord('MaterialPosting');
    void book('MaterialPosting');
    await pass(seconds(5));
    finishStep();
    enter('MaterialPosting', { Quantity: 3 });
    await Promise.all([phone.queue.forceSync(), pass(seconds(5))]);
    expect(server.entities['MaterialPosting']).toEqual({ 71: expect.objectContaining({ Quantity: 3 }) });
  });

  it('goes with a booking that the office refuses', async () => {
    await openRecord('MaterialPosting');
    enter('MaterialPosting', { Quantity: 3 });
    server.next('MobileMaterialBooking', 22);
    void book('MaterialPosting');
    await pass(seconds(5));
    enter('MaterialPosting', { Quantity: 4 });
    await Promise.all([phone.queue.forceSync(), pass(seconds(5))]);
    expect([server.entities['MaterialPosting'], toldOfTemporary(), phone.alerts.length]).toEqual([{}, [], 1]);
    expect(phone.disk.read('drafts')).toEqual([]);
    finishStep();
    expect(step().id).toBe('User_After');
  });
});
