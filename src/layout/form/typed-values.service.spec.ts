import { TestBed } from '@angular/core/testing';
import type { EntityId } from '../../core/entities/entity-slice';
import { processOf, workflowOf } from '../../engine/operators/workflow.fixture';
import { RunningEngine } from '../../engine/running-engine.fixture';
import { Logout, SetActiveResource } from '../../state/app/app.actions';
import { CreateOrReplace, SetActive } from '../../state/entities/entities.actions';
import { selectCurrentActivity, selectOperations } from '../../state/oxel/activity.selectors';
import {
  CancelProcess,
  ClearEngine,
  ContinueProcess,
  FinishActivity,
  FinishProcess,
  RollbackActivity,
} from '../../state/oxel/oxel-engine.actions';
import { selectProcessChain } from '../../state/oxel/oxel.selectors';
import { DraftDisk } from '../../storage/drafts/draft-disk.fixture';
import { Drafts } from '../../storage/drafts/drafts';
import type { FlowElement, ProcessDefinition } from '../../state/oxel/definitions/workflow-definitions';
import type { LayoutContext } from '../model/layout-context';
import { TypedValuesService } from './typed-values.service';

const day = workflowOf(
  processOf('Day', { impl: 'root-process' }, 'Start > User_Tours > CallTour:Sub_Tour > User_Evening > End'),
  processOf('Sub_Tour', { impl: 'tour-process' }, 'Start > User_Calls > CallTask:Sub_Call > End'),
  processOf(
    'Sub_Call',
    { impl: 'call-process' },
    'Start > User_Report > User_Photos > CallCheck:Sub_Check > User_Sign > End',
  ),
  processOf(
    'Sub_Check',
    { loopCharacteristics: { loopCardinality: { body: '2' } } },
    'Start > User_Check > End',
  ),
);

const twice = { loopCharacteristics: { loopCardinality: { body: '2' } } };
const rounds = workflowOf(
  processOf('Day', { impl: 'root-process' }, 'Start > CallPump:Sub_Pump > End'),
  processOf('Sub_Pump', twice, 'Start > CallPart:Sub_Part > End'),
  processOf('Sub_Part', twice, 'Start > User_Part > End'),
);

const devices = workflowOf(
  processOf('Day', { impl: 'root-process' }, 'Start > User_Calls > CallTask:Sub_Call > End'),
  processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_Devices > CallDevice:Sub_Device > End'),
  processOf('Sub_Device', { configs: { mainEntity: 'Object' } }, 'Start > User_Checks > End'),
);

function withSteps(
  process: ProcessDefinition,
  more: Readonly<Record<string, Partial<FlowElement>>>,
): ProcessDefinition {
  const steps = Object.entries(more).map(([id, options]) => [
    id,
    { ...process.flowElements?.[id], ...options },
  ]);
  return { ...process, flowElements: { ...process.flowElements, ...Object.fromEntries(steps) } };
}

/** Lets steps of a process write down what was filled in before them. */
function withNotes(process: ProcessDefinition, data: string, ...ids: string[]): ProcessDefinition {
  const configs = { entityName: 'Task', entityField: 'Info', data };
  return withSteps(process, Object.fromEntries(ids.map((id) => [id, { impl: 'send-data', configs }])));
}

const addition = '{{ Task.Info }}{{ Output.Comment }}';

function withSignature(process: ProcessDefinition, id: string): ProcessDefinition {
  const elements = [
    { type: 'signature', outputId: 'Signature', config: {} },
    { type: 'customCheckbox', outputId: 'Safe', config: { required: true } },
  ];
  const layoutTemplates = { base: { breakpoints: [{ sections: [{ fieldsets: [{ elements }] }] }] } };
  return withSteps(process, { [id]: { layoutTemplates } });
}

/** A screen whose buttons lead to others and back. */
const site = workflowOf(
  processOf('Day', { impl: 'root-process' }, 'Start > User_Calls > CallTask:Sub_Call > End'),
  withSignature(
    withNotes(
      withSteps(
        processOf(
          'Sub_Call',
          { impl: 'call-process' },
          `Start > User_Site > Gate
         Gate > User_Photos > User_Site if photos
         Gate > Service_Pause > Service_Tick > User_Site if pause
         Gate > User_Part > Service_Book > User_Site if part
         Gate > CallRoom:Sub_Room > User_Site if room
         Cancel@CallRoom > User_Site
         Gate > Service_Send > User_Site if next
         Gate > Service_Replace > User_Sure > Gate_Sure if value
         Gate_Sure > Service_Book > User_Site if yes
         Gate_Sure > User_Site else
         Gate > Service_Till > User_Site if receipt
         Gate > Service_Price > Service_Till > User_Site if price
         Gate > Service_Serial > User_Site if piece
         Gate > CallSending:Sub_Sending > User_Site if inside
         Gate > CallRounds:Sub_Rounds > User_Site if rounds
         Gate > User_Form > Service_Send > User_Site if form
         Gate > User_Pieces > User_Piece > User_Site if pieces
         Gate > User_Gauge > User_Site if gauge
         Gate > User_Details > User_Site if Comment
         Gate > End else`,
        ),
        {
          User_Gauge: { layoutTemplates: { base: { text: 'Gauge of {{ Object.Name }}' } } },
          User_Piece: { layoutTemplates: { base: { text: 'Remark on {{ MaterialPosting.NR }}' } } },
          Service_Till: { impl: 'third-party-system', configs: { Body: '{{ Output.Comment }}' } },
          Service_Price: {
            impl: 'send-data',
            configs: {
              entityName: 'Task',
              entityField: 'PaymentTotalAmount',
              data: '{{ Output.Comment * 85 }}',
            },
          },
          Service_Replace: {
            impl: 'send-data',
            configs: { entityName: 'Task', entityField: 'Info', data: '{{ Output.Comment }}' },
          },
          Service_Tick: {
            impl: 'send-data',
            configs: { entityName: 'Object', entityField: 'InfoFieldService', data: 'checked' },
          },
          Service_Serial: {
            impl: 'send-data',
            configs: { entityName: 'MaterialPosting', entityField: 'SerialNo', data: '{{ Output.Comment }}' },
          },
        },
      ),
      addition,
      ...['Service_Send', 'Service_Book'],
    ),
    'User_Site',
  ),
  processOf('Sub_Room', {}, 'Start > User_Room > End'),
  withNotes(processOf('Sub_Sending', {}, 'Start > Service_Inside > End'), addition, 'Service_Inside'),
  processOf(
    'Sub_Rounds',
    { loopCharacteristics: { loopCardinality: { body: '{{ Output.Comment }}' } } },
    'Start > User_Round > End',
  ),
);

describe('what was typed and not finished', () => {
  let disk: DraftDisk;
  let engine: RunningEngine;

  beforeEach(() => (disk = new DraftDisk()));

  /** By then the state of the engine is written. */
  const settle = () => new Promise((resolve) => setTimeout(resolve));

  async function start(): Promise<void> {
    await settle();
    engine = new RunningEngine(disk.provider);
    TestBed.inject(TypedValuesService);
    await TestBed.inject(Drafts).ready;
  }

  async function logIn(technician = 'R17', workflow = day): Promise<void> {
    await settle();
    localStorage.clear();
    await start();
    engine.run(workflow);
    engine.store.dispatch(new SetActiveResource(technician));
  }

  /** As the stores are left by it. */
  const logOut = () => engine.store.dispatch(new ClearEngine());

  function openCall(call: EntityId, tour: EntityId = 7001): void {
    engine.finish({ Type: 'TourListOutput' }, tour);
    engine.finish({ Type: 'CallListOutput' }, call);
  }

  const here = (): LayoutContext => {
    const { guid, parentGuid } = engine.store.selectSnapshot(selectCurrentActivity())!;
    return { activityGuid: guid, parentGuid };
  };
  const type = (Comment: string, context = here()) =>
    TestBed.inject(TypedValuesService).keep(context, { fields: { Comment }, records: {} });
  const typed = (context = here()) => TestBed.inject(TypedValuesService).find(context).fields['Comment'];

  it.each<[string, () => Promise<void> | void]>([
    ['a restart', start],
    ['a logout', async () => (logOut(), await logIn(), openCall(17))],
    ['a logout without a restart', () => (logOut(), engine.run(day), openCall(17))],
    [
      'the end of work',
      () => {
        const [, tour] = engine.store.selectSnapshot(selectProcessChain());
        engine.store.dispatch(new FinishProcess(tour.guid));
        engine.finish();
        openCall(17, 7002);
      },
    ],
    [
      'another tour in place of his',
      () => {
        const [, tour] = engine.store.selectSnapshot(selectProcessChain());
        engine.store.dispatch(new FinishProcess(tour.guid, true));
        engine.finish();
        openCall(17, 7002);
      },
    ],
  ])('is there after %s, for the same call alone', async (_, happen) => {
    await logIn();
    openCall(17);
    type('Seal repl');
    type('Seal replaced');
    await happen();
    expect([engine.at, typed()]).toEqual(['User_Report', 'Seal replaced']);
  });

  it('of a tour itself is not there on the next one', async () => {
    await logIn();
    engine.finish({ Type: 'TourListOutput' }, 7001);
    type('48210 km');
    logOut();
    await logIn();
    engine.finish({ Type: 'TourListOutput' }, 7002);
    expect(typed()).toBeUndefined();
    logOut();
    await logIn();
    engine.finish({ Type: 'TourListOutput' }, 7001);
    expect(typed()).toBe('48210 km');
  });

  it('outside of tours is not there on the next one, nor on another day', async () => {
    const endTour = (tour: number) => {
      engine.store.dispatch(new SetActive('TourData', tour));
      engine.finish({ Type: 'TourListOutput' });
      const [, process] = engine.store.selectSnapshot(selectProcessChain());
      engine.store.dispatch(new FinishProcess(process.guid));
    };
    const logInAgain = () => (engine.store.dispatch([new ClearEngine(), new Logout()]), logIn());
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 11, 7) });
    await logIn();
    type('48210 km');
    await logInAgain();
    expect(typed()).toBe('48210 km');
    vi.setSystemTime(new Date(2026, 4, 12, 7));
    await logInAgain();
    expect(typed()).toBeUndefined();
    endTour(7001);
    type('48320 km');
    await logInAgain();
    endTour(7002);
    expect([engine.at, typed()]).toEqual(['User_Evening', undefined]);
    // Nobody looks for it any more.
    vi.setSystemTime(new Date(2026, 4, 14, 7));
    await logInAgain();
    engine.finish();
    await settle();
    expect(disk.rows.size).toBe(0);
    vi.useRealTimers();
  });

  it.each([
    ['in a call is there on the same day alone, which is that of the tour', 'confirmation', undefined],
    ['in a report is there until the call has one', 'reporting', '12 km'],
  ])('%s', async (_, impl, nextDay) => {
    const { Sub_Call: call, ...others } = day;
    const workflow = { ...others, Sub_Call: withSteps(call, { User_Report: { impl } }) };
    const work = async (now: Date, tour: number) => {
      vi.setSystemTime(now);
      await logIn('R17', workflow);
      const tours = [11, 12].map((day) => ({ Nr: 7000 + day, Date: new Date(2026, 4, day) }));
      engine.store.dispatch(new CreateOrReplace('TourData', tours));
      openCall(17, tour);
      return [engine.at, typed()];
    };
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 11, 22) });
    expect(await work(new Date(2026, 4, 11, 22), 7011)).toEqual(['User_Report', undefined]);
    type('12 km');
    logOut();
    expect(await work(new Date(2026, 4, 12, 2), 7011)).toEqual(['User_Report', '12 km']);
    logOut();
    expect(await work(new Date(2026, 4, 12, 9), 7012)).toEqual(['User_Report', nextDay]);
    expect(TestBed.inject(TypedValuesService).ofCall(17)).toHaveLength(nextDay ? 1 : 0);
    logOut();
    // Nobody has ended the tour.
    expect(await work(new Date(2026, 4, 14, 9), 7011)).toEqual(['User_Report', nextDay]);
    type('14 km');
    logOut();
    expect(await work(new Date(2026, 4, 14, 13), 7011)).toEqual(['User_Report', '14 km']);
    vi.useRealTimers();
  });

  it('on a screen of the tour is gone once he has turned to another call', async () => {
    const tour = processOf(
      'Sub_Tour',
      { impl: 'tour-process' },
      `Start > User_Calls > Gate
      Gate > CallTask:Sub_Call > User_Calls if call
      Gate > User_Closing > Gate_Home else
      Gate_Home > End if home
      Gate_Home > User_Calls else`,
    );
    const root = processOf('Day', { impl: 'root-process' }, 'Start > User_Tours > CallTour:Sub_Tour > End');
    const call = processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_Report > End');
    const visit = (Nr: number) => {
      engine.store.dispatch(new SetActive('Task', Nr));
      engine.finish({ call: true }, Nr);
      engine.finish();
    };
    const close = () => {
      engine.finish({});
      return [engine.at, typed()];
    };
    await logIn('R17', workflowOf(root, tour, call));
    engine.finish({ Type: 'TourListOutput' }, 7001);
    visit(17);
    close();
    type('1');
    engine.finish({});
    expect(close()).toEqual(['User_Closing', '1']);
    engine.finish({});
    visit(18);
    visit(17);
    expect(close()).toEqual(['User_Closing', undefined]);
  });

  it('belongs to the device that was chosen, also when another one is by now', async () => {
    const choice = workflowOf(
      processOf('Day', { impl: 'root-process' }, 'Start > User_Calls > CallTask:Sub_Call > End'),
      processOf('Sub_Call', { impl: 'call-process' }, 'Start > CallDevice:Sub_Device > End'),
      processOf(
        'Sub_Device',
        { configs: { mainEntity: 'Object' } },
        `Start > User_Which > User_Values > Gate
        Gate > User_Which if back
        Gate > End else`,
      ),
    );
    await logIn('R17', choice);
    engine.finish({ Type: 'CallListOutput' }, 17);
    engine.store.dispatch(new SetActive('Object', 40));
    engine.finish({ Id: 'on' });
    type('4.2 bar');
    engine.finish({ back: true });
    engine.store.dispatch(new SetActive('Object', 41));
    await start();
    engine.finish({ Id: 'on' });
    expect([engine.at, typed()]).toEqual(['User_Values', undefined]);
  });

  it('in a room for the customer is there when the call leads back into it', async () => {
    const visit = workflowOf(
      processOf('Day', { impl: 'root-process' }, 'Start > User_Calls > CallTask:Sub_Call > End'),
      processOf(
        'Sub_Call',
        { impl: 'call-process' },
        `Start > User_Door > CallRoom:Sub_Room > User_Sign > Gate
        Gate > CallRoom if correct
        Gate > End else`,
      ),
      processOf('Sub_Room', { configs: { mainEntity: 'Customer' } }, 'Start > User_Found > End'),
    );
    await logIn('R17', visit);
    engine.store.dispatch(new CreateOrReplace('Task', [{ Nr: 17, CustomerNr: 4 }]));
    engine.finish({ Type: 'CallListOutput' }, 17);
    engine.store.dispatch(new SetActive('Customer', 4));
    engine.finish();
    type('Three mice');
    engine.finish();
    engine.finish({ correct: true });
    expect([engine.at, typed()]).toEqual(['User_Found', 'Three mice']);
  });

  it('is there for the same call alone where no process stands for one', async () => {
    const tour = processOf('Sub_Tour', { impl: 'tour-process' }, 'Start > User_Calls > User_Door > End');
    const root = processOf('Day', { impl: 'root-process' }, 'Start > User_Tours > CallTour:Sub_Tour > End');
    const openDoor = async (call: number) => {
      logOut();
      await logIn('R17', workflowOf(root, tour));
      engine.finish({ Type: 'TourListOutput' }, 7001);
      engine.store.dispatch(new SetActive('Task', call));
      engine.finish({ Type: 'CallListOutput' }, call);
      return [engine.at, typed()];
    };
    await logIn();
    expect(await openDoor(17)).toEqual(['User_Door', undefined]);
    type('Third floor');
    expect(await openDoor(18)).toEqual(['User_Door', undefined]);
    expect(await openDoor(17)).toEqual(['User_Door', 'Third floor']);
  });

  describe('for a device', () => {
    const openDevice = async (call: number) => {
      logOut();
      await logIn('R17', devices);
      engine.finish({ Type: 'CallListOutput' }, call);
      engine.finish({ Type: 'ObjectTreeOutput' }, 40);
      return typed();
    };
    const ofCall = (call: number) => TestBed.inject(TypedValuesService).ofCall(call).length;

    it('belongs to the call, too', async () => {
      await openDevice(17);
      type('Leaks');
      expect([ofCall(17), ofCall(18)]).toEqual([1, 0]);
      expect([await openDevice(18), await openDevice(17)]).toEqual([undefined, 'Leaks']);
    });
  });

  it('is nobody else’s', async () => {
    await logIn();
    openCall(17);
    type('Seal replaced');
    logOut();
    await logIn('R18');
    openCall(17);
    expect(typed()).toBeUndefined();
    type('Mine');
    logOut();
    await logIn();
    openCall(17);
    expect(typed()).toBe('Seal replaced');
  });

  it('is forgotten for no number of other screens', async () => {
    await logIn();
    for (let call = 1; call <= 30; call++) {
      openCall(call);
      type(`Call ${call}`);
      logOut();
      engine.run(day);
    }
    openCall(1);
    expect(typed()).toBe('Call 1');
  });

  it('stays with a step that is done, to look back, and is not there when the step begins anew', async () => {
    await logIn();
    openCall(17);
    type('Seal replaced');
    const report = here();
    engine.finish();
    engine.finish();
    type('First round');
    engine.finish();
    expect([engine.at, typed(), typed(report)]).toEqual(['User_Check', undefined, 'Seal replaced']);
    type('Second round');
    engine.finish();
    type('Signed');
    engine.finish();
    expect(engine.at).toBe('User_Evening');
    logOut();
    await logIn();
    openCall(17);
    expect([engine.at, typed(), typed(report)]).toEqual(['User_Report', undefined, undefined]);
  });

  it('outlasts a logout also where it corrects a step that is done', async () => {
    await logIn();
    openCall(17);
    const report = here();
    engine.finish();
    type('Seal replaced', report);
    logOut();
    await logIn();
    openCall(17);
    expect(typed()).toBe('Seal replaced');
  });

  it.each([
    ['screens of a form whose last one is still open', 'User_Pressure > User_Seal > End', '4.2 bar'],
    ['a screen whose values have been sent', 'User_Pressure > Service_Send > User_Seal > End', undefined],
  ])('after a logout amid %s', async (_, steps, expected) => {
    const call = processOf('Sub_Call', { impl: 'call-process' }, `Start > ${steps}`);
    const form = workflowOf(
      processOf('Day', { impl: 'root-process' }, 'Start > User_Calls > CallTask:Sub_Call > End'),
      steps.includes('Service_Send') ? withNotes(call, addition, 'Service_Send') : call,
    );
    await logIn('R17', form);
    type('Of this day');
    engine.choose(17);
    type('4.2 bar');
    while (engine.at !== 'User_Seal') engine.finish();
    expect(typed()).toBeUndefined();
    engine.store.dispatch([new ClearEngine(), new Logout()]);
    await logIn('R17', form);
    expect(typed()).toBeUndefined();
    engine.finish({ Type: 'CallListOutput' }, 17);
    expect([engine.at, typed()]).toEqual(['User_Pressure', expected]);
  });

  it('is there on all screens of a room that was left by its cross, and lost only with what is new in it', async () => {
    const room = workflowOf(
      processOf('Day', { impl: 'root-process' }, 'Start > User_Calls > CallTask:Sub_Call > End'),
      processOf(
        'Sub_Call',
        { impl: 'call-process' },
        `Start > User_Work > CallRoom:Sub_Room > End
         Cancel@CallRoom > User_Work`,
      ),
      processOf('Sub_Room', {}, 'Start > User_Pressure > User_Seal > End'),
    );
    const losses = () => {
      const texts = TestBed.inject(TypedValuesService)
        .ofCall(17)
        .map(({ fields }) => fields['Comment']);
      expect(TestBed.inject(Drafts).hasAnyOf(['typedValues'])).toBe(texts.length > 0);
      return texts;
    };
    await logIn('R17', room);
    engine.finish({ Type: 'CallListOutput' }, 17);
    engine.finish();
    type('4.2 bar');
    expect(losses()).toEqual(['4.2 bar']);
    engine.finish();
    expect(losses()).toEqual([]);
    engine.store.dispatch(new CancelProcess());
    engine.finish();
    expect([engine.at, typed()]).toEqual(['User_Pressure', '4.2 bar']);
    // So the form tells it again.
    type('4.2 bar');
    engine.store.dispatch(new CancelProcess());
    expect(losses()).toEqual([]);
    engine.finish();
    type('4.3 bar');
    engine.store.dispatch(new CancelProcess());
    expect(losses()).toEqual(['4.3 bar']);
    engine.finish();
    expect([engine.at, typed()]).toEqual(['User_Pressure', '4.3 bar']);
    engine.finish();
    expect([engine.at, losses()]).toEqual(['User_Seal', []]);
  });

  describe('on a screen whose buttons lead elsewhere and back', () => {
    const filledIn = { Comment: 'Seal replaced', Signature: '1;2-3;4', Safe: true };
    const { Comment } = filledIn;
    const press = (...buttons: string[]) => {
      for (const button of buttons) engine.finish({ Type: 'UserTaskOutput', [button]: true });
      while (engine.at !== 'User_Site') engine.finish();
    };
    const fields = () => TestBed.inject(TypedValuesService).find(here()).fields;

    beforeEach(async () => {
      await logIn('R17', site);
      engine.finish({ Type: 'CallListOutput' }, 17);
      TestBed.inject(TypedValuesService).keep(here(), { fields: filledIn, records: {} });
    });

    it.each<[string, () => Promise<void> | void, object]>([
      [
        'stays after a look at something else, but is signed and confirmed anew',
        () => press('photos'),
        { Comment },
      ],
      [
        'stays when the application ends meanwhile',
        async () => (engine.finish({ Type: 'UserTaskOutput', photos: true }), await start(), press()),
        { Comment },
      ],
      [
        'stays after a room that was left by its cross',
        () => (
          engine.finish({ Type: 'UserTaskOutput', room: true }),
          engine.store.dispatch(new CancelProcess())
        ),
        { Comment },
      ],
      ['stays after operations that have nothing to do with it', () => press('pause'), { Comment }],
      ['stays when something else was entered and booked', () => press('part', 'amount'), { Comment }],
      ['stays when it has only taken the place of a value', () => press('value', 'no'), { Comment }],
      ['stays when it has chosen the way, such as back to it', () => press('Comment'), { Comment }],
      ['is gone once it was added to a record', () => press('next'), {}],
      ['is gone once it was sent to another system', () => press('receipt'), {}],
      ['stays when it was sent there with a price that is made of it', () => press('price'), { Comment }],
      [
        'stays when more was added to a value that begins anew with it',
        () => press('value', 'yes'),
        { Comment },
      ],
      [
        'is gone once it was written on a piece of material: the next one may be another',
        () => press('piece'),
        {},
      ],
      ['is gone once a process called for it has added it', () => press('inside'), {}],
      ['is gone once it was added behind a screen without an output', () => press('form'), {}],
      ['is gone once it has told how many rounds there are', () => press('rounds'), {}],
      ['stays gone behind another look', () => press('next', 'photos'), {}],
    ])('%s', async (_, happen, expected) => {
      await happen();
      expect([engine.at, fields()]).toEqual(['User_Site', expected]);
    });

    it('belongs to the record that was chosen if the screen shows one, such as a piece of material', () => {
      const choose = (piece: number) => {
        engine.finish({ Type: 'UserTaskOutput', pieces: true });
        engine.store.dispatch(new SetActive('MaterialPosting', piece));
        engine.finish();
        return [engine.at, typed()];
      };
      expect(choose(71)).toEqual(['User_Piece', undefined]);
      type('Loose');
      press();
      expect(typed()).toBe('Seal replaced');
      expect(choose(72)).toEqual(['User_Piece', undefined]);
      press();
      expect(typed()).toBe('Seal replaced');
      expect(choose(71)).toEqual(['User_Piece', 'Loose']);
    });

    it('belongs to the device of the call, which may get another one', () => {
      const assign = (ObjectNr: number) => {
        engine.store.dispatch(new CreateOrReplace('Task', [{ Nr: 17, ObjectNr }]));
        engine.finish({ Type: 'UserTaskOutput', gauge: true });
        return [engine.at, typed()];
      };
      engine.store.dispatch(new CreateOrReplace('Object', [{ Nr: 40 }, { Nr: 41 }]));
      assign(40);
      type('4.2 bar');
      press();
      expect(assign(41)).toEqual(['User_Gauge', undefined]);
      press();
      expect(assign(40)).toEqual(['User_Gauge', '4.2 bar']);
    });

    it('does not come back when it was deleted there', () => {
      press('photos');
      TestBed.inject(TypedValuesService).find(here());
      TestBed.inject(TypedValuesService).keep(here(), {
        fields: { Comment: undefined, Signature: undefined, Safe: undefined },
        records: {},
      });
      press('photos');
      expect(fields()).toEqual({});
    });
  });

  it('does not come back with a call that was taken away, whatever its forms go on telling', async () => {
    await logIn();
    openCall(17);
    type('Seal replaced');
    const report = here();
    engine.finish();
    const [, , call] = engine.store.selectSnapshot(selectProcessChain());
    engine.store.dispatch(new FinishProcess(call.guid, true));
    await TestBed.inject(Drafts).forgetAbout([['Task', 17]]);
    type('Seal replaced', report);
    logOut();
    await logIn();
    openCall(17);
    expect([engine.at, typed()]).toEqual(['User_Report', undefined]);
  });

  it('waits for its own round of a loop, also of those further out', async () => {
    await logIn('R17', rounds);
    for (const _round of [1, 2]) engine.finish();
    type('Second pump, first part');
    logOut();
    await logIn('R17', rounds);
    const found = [1, 2, 3, 4].map(() => {
      const value = typed();
      engine.finish();
      return value;
    });
    expect(found).toEqual([undefined, undefined, 'Second pump, first part', undefined]);
  });

  const onDevice = { configs: { mainEntity: 'Object' } };
  const device = processOf('Sub_Device', onDevice, 'Start > User_Checks > End');

  it.each<[string, string, ProcessDefinition[], (string | undefined)[]]>([
    [
      'is there for a device that is chosen again',
      'Start > CallRound:Sub_Round',
      [processOf('Sub_Round', twice, 'Start > User_Which > CallDevice:Sub_Device > End'), device],
      [undefined, 'Value 1'],
    ],
    [
      'is there also where the round itself is about that device',
      'Start > CallRound:Sub_Round',
      [processOf('Sub_Round', { ...twice, ...onDevice }, 'Start > User_Which > User_Checks > End')],
      [undefined, 'Value 1'],
    ],
    [
      'is there for each part of that device',
      'Start > CallRound:Sub_Round',
      [
        processOf('Sub_Round', twice, 'Start > User_Which > CallDevice:Sub_Device > End'),
        processOf('Sub_Device', onDevice, 'Start > CallPart:Sub_Part > End'),
        processOf('Sub_Part', twice, 'Start > User_Checks > End'),
      ],
      [undefined, undefined, 'Value 1', 'Value 2'],
    ],
    [
      'is not there for the next thing about the device chosen before',
      'Start > User_Which > CallRound:Sub_Round',
      [processOf('Sub_Round', { ...twice, ...onDevice }, 'Start > User_Checks > End')],
      [undefined, undefined],
    ],
    [
      'is not there once it was added behind the part for the device',
      'Start > CallRound:Sub_Round',
      [
        withNotes(
          processOf('Sub_Round', twice, 'Start > User_Which > CallDevice:Sub_Device > Service_Note > End'),
          addition,
          'Service_Note',
        ),
        device,
      ],
      [undefined, undefined],
    ],
  ])('in a loop %s', async (_, steps, rounds, expected) => {
    const choice = workflowOf(
      processOf('Day', { impl: 'root-process' }, 'Start > User_Calls > CallTask:Sub_Call > End'),
      processOf('Sub_Call', { impl: 'call-process' }, `${steps} > User_Sign > End`),
      ...rounds,
    );
    await logIn('R17', choice);
    engine.finish({ Type: 'CallListOutput' }, 17);
    const found: unknown[] = [];
    while (engine.at !== 'User_Sign') {
      if (engine.at === 'User_Which') engine.store.dispatch(new SetActive('Object', 40));
      if (engine.at === 'User_Checks') {
        found.push(typed());
        type(`Value ${found.length}`);
      }
      engine.finish({ Id: 'on' });
    }
    expect(found).toEqual(expected);
  });

  it('in a room for a device is there at each correction, whatever else was added behind it', async () => {
    const pool = `Start > User_Checks > User_Damage > Gate
                  Gate > Service_Note > User_Damage if more
                  Gate > End else`;
    const call = `Start > User_Site > CallPool:Sub_Pool > Service_Note > Gate
                  Gate > End if over
                  Gate > User_Site else`;
    const pools = workflowOf(
      processOf('Day', { impl: 'root-process' }, 'Start > User_Calls > CallTask:Sub_Call > End'),
      withNotes(processOf('Sub_Call', { impl: 'call-process' }, call), addition, 'Service_Note'),
      withNotes(processOf('Sub_Pool', onDevice, pool), addition, 'Service_Note'),
    );
    await logIn('R17', pools);
    engine.finish({ Type: 'CallListOutput' }, 17);
    const found = ['pH 7.1', 'pH 7.2', 'pH 7.3'].map((value) => {
      engine.store.dispatch(new SetActive('Object', 40));
      engine.finish();
      const before = typed();
      type(value);
      for (const output of [{ Id: 'on' }, { more: true }, {}, { more: true }, {}, { Id: 'on' }, {}])
        engine.finish({ Type: 'UserTaskOutput', ...output });
      return before;
    });
    expect([engine.at, found]).toEqual(['User_Site', [undefined, 'pH 7.1', 'pH 7.2']]);
  });

  it('on the page of a break is not lost with the call once that break has ended by itself', async () => {
    const breaks = workflowOf(
      processOf('Day', { impl: 'root-process' }, 'Start > User_Calls > CallTask:Sub_Call > End'),
      processOf(
        'Sub_Call',
        { impl: 'call-process' },
        `Start > Throw:Start_Signal > User_Report > End
        Start_Signal > User_Break > Service_Back > End_Break
        Timer@User_Break > Service_Back`,
      ),
    );
    const losses = () => TestBed.inject(TypedValuesService).ofCall(17).length;
    await logIn('R17', breaks);
    engine.finish({ Type: 'CallListOutput' }, 17);
    type('Soup');
    expect([engine.at, losses()]).toEqual(['User_Break', 1]);
    engine.store.dispatch(new ContinueProcess({ guid: here().parentGuid!, activityId: 'Timer' }));
    expect(losses()).toBe(1);
    const [{ guid }] = engine.store.selectSnapshot(selectOperations);
    engine.store.dispatch(new FinishActivity(guid));
    expect([engine.at, losses()]).toEqual(['User_Report', 0]);
  });

  it('in a room beside a call is known at its end though that room was left by its cross', async () => {
    const rooms = workflowOf(
      processOf('Day', { impl: 'root-process' }, 'Start > User_Calls > CallTask:Sub_Call > End'),
      processOf(
        'Sub_Call',
        { impl: 'call-process' },
        `Start > Throw:Start_Signal > User_Report > User_Sign > End
        Start_Signal > CallRoom:Sub_Room > End_Room
        Cancel@CallRoom > End_Room`,
      ),
      processOf('Sub_Room', {}, 'Start > User_Room > End'),
    );
    await logIn('R17', rooms);
    engine.finish({ Type: 'CallListOutput' }, 17);
    type('Valve leaks');
    engine.store.dispatch(new CancelProcess());
    engine.finish();
    expect([engine.at, TestBed.inject(TypedValuesService).ofCall(17).length]).toEqual(['User_Sign', 1]);
  });

  it('is known to be done also when the application ended right behind the step', async () => {
    await logIn();
    openCall(17);
    engine.finish();
    engine.finish();
    type('First round');
    const rows = new Map(disk.rows);
    engine.finish();
    for (const [id, row] of rows) disk.rows.set(id, row);
    await start();
    expect([engine.at, typed()]).toEqual(['User_Check', undefined]);
  });

  it('outlasts a logout also in a step that the technician was taken back to', async () => {
    await logIn();
    openCall(17);
    type('Seal replaced');
    engine.finish();
    engine.store.dispatch(new RollbackActivity(here().activityGuid!));
    expect([engine.at, typed()]).toEqual(['User_Report', 'Seal replaced']);
    expect(TestBed.inject(TypedValuesService).ofCall(17)).toHaveLength(1);
    logOut();
    await logIn();
    openCall(17);
    expect(typed()).toBe('Seal replaced');
  });

  it('in fields that the screen lacks for a moment is not touched by the others', async () => {
    await logIn();
    openCall(17);
    const typedValues = TestBed.inject(TypedValuesService);
    type('Seal replaced');
    typedValues.keep(here(), { fields: {}, records: {} });
    typedValues.keep(here(), { fields: { Floor: 3 }, records: {} });
    expect(typedValues.find(here()).fields).toEqual({ Comment: 'Seal replaced', Floor: 3 });
    typedValues.keep(here(), { fields: { Floor: undefined, Comment: undefined }, records: {} });
    expect(disk.rows.size).toBe(0);
  });
});
