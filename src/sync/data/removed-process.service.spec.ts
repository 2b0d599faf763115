import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { BehaviorSubject } from 'rxjs';
import type { EntityChangeSet } from '../../core/entities/entity-changes';
import { EntitySchema } from '../../core/entities/entity-schema';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { coverDialogs } from '../../platform/overlays/cover-dialogs';
import { EntitiesState } from '../../state/entities/entities.state';
import { type Instances, InstanceState, type ProcessInstance } from '../../state/oxel/instances';
import { oxelEngineDefaults } from '../../state/oxel/oxel-engine-state';
import { FinishProcess } from '../../state/oxel/oxel-engine.actions';
import { LoginSubject } from '../authentication/login-subject';
import { EngineStateFake } from './engine-state.fixture';
import { EnteredWork } from './entered-work';
import { RecordDrafts } from './record-drafts';
import { RemovedProcessService } from './removed-process.service';

const { ACTIVE, COMPLETED, INITIALIZED } = InstanceState;

const show = vi.fn(
  async (
    _message: string,
    _options: { buttons: { handler: () => void }[]; details?: readonly string[] },
  ) => {},
);
const login = new BehaviorSubject(true);
const finished = vi.fn();
const discard = vi.fn();
const lossesOf = vi.fn<EnteredWork['lossesOf']>();

function finishProcessesOf(changes: EntityChangeSet, process: Partial<ProcessInstance>): void {
  open(process).finishProcessesOf(changes);
}

function open(
  process: Partial<ProcessInstance>,
  around: Instances = {},
  ids: readonly number[] = [18],
  Status = 2,
  currentOverlayProcess?: string,
): RemovedProcessService {
  TestBed.configureTestingModule({
    providers: [
      provideStore([EngineStateFake, EntitiesState]),
      { provide: AlertService, useValue: { show } },
      { provide: LocalizationService, useValue: { translate: (key: string) => key } },
      { provide: LoginSubject, useValue: login },
      { provide: RecordDrafts, useValue: { discard } },
      { provide: EnteredWork, useValue: { lossesOf } },
    ],
  });
  const store = TestBed.inject(Store);
  const instance = {
    guid: 'g',
    $type: 'bpmn:SubProcess',
    impl: 'call-process',
    entityId: 17,
    state: ACTIVE,
    readOnly: false,
    pendingActivityGuids: [],
    ...process,
  };
  const entities = {
    Task: { ...EntitySchema.Task, ids, entities: Object.fromEntries(ids.map((Nr) => [Nr, { Nr, Status }])) },
    SCService2Call: {
      ...EntitySchema.SCService2Call,
      entities: { 70: { TaskNr: 18, PlannedAmount: 1 }, 71: { TaskNr: 18, PlannedAmount: 0 } },
    },
  };
  const instances = { ...around, g: instance };
  const oxel = { ...oxelEngineDefaults, currentProcess: 'r', currentOverlayProcess, instances };
  store.reset({ oxel, entities });
  vi.spyOn(store, 'dispatch').mockImplementation(finished);
  return TestBed.inject(RemovedProcessService);
}

beforeEach(() => {
  vi.clearAllMocks();
  lossesOf.mockReturnValue([]);
});

it('asks before it ends the process of a call that was taken away', () => {
  finishProcessesOf({ Task: { deletedKeys: ['17'] } }, {});
  expect(show.mock.lastCall![0]).toBe('callprocess_taskerror_activecallremoved');
  expect(finished).not.toHaveBeenCalled();
  show.mock.lastCall![1].buttons[0].handler();
  expect(finished).toHaveBeenCalledWith(new FinishProcess('g', true));
});

const { task_status_confirmed, task_status_06_done, task_status_10_done_partially } = EnumTaskStatus;

it.each<[string, Partial<ProcessInstance>, EnumTaskStatus, boolean]>([
  ['at work', {}, task_status_confirmed, true],
  ['behind the report that it is done', {}, task_status_06_done, true],
  ['left open', { state: COMPLETED }, task_status_confirmed, true],
  ['partly done', { state: COMPLETED }, task_status_10_done_partially, true],
  ['without any process, such as on the next day', { entityId: 18 }, task_status_confirmed, true],
  ['done', { state: COMPLETED }, task_status_06_done, false],
])(
  'names what is lost with a call that is %s, which goes when he has read it',
  (_, process, Status, isTold) => {
    const service = open(process, {}, [17], Status);
    lossesOf.mockImplementation((_name, ids) => ids.map((id) => `Inspection of ${id}`));
    service.finishProcessesOf({ Task: { deletedKeys: [17] } });
    if (isTold) {
      const details = ['worker_journal_refresh_warning_text', 'Inspection of 17'];
      expect(show.mock.lastCall![1]).toMatchObject({ details });
      expect(discard).not.toHaveBeenCalled();
      show.mock.lastCall![1].buttons[0].handler();
    }
    expect(show).toHaveBeenCalledTimes(Number(isTold));
    expect(discard.mock.calls).toEqual([[17, isTold]]);
  },
);

it.each<[string, EntityChangeSet, readonly string[]]>([
  ['that the office takes off its call', { SCService2Call: { deletedKeys: [70] } }, ['SCService2Call 70']],
  ['that he has taken off himself', { SCService2Call: { deletedKeys: [71] } }, []],
  [
    'that goes with its call',
    { SCService2Call: { deletedKeys: [70] }, Task: { deletedKeys: [18] } },
    ['Task 18'],
  ],
])('names once what was entered for a service %s', (_, changes, losses) => {
  const service = open({});
  lossesOf.mockImplementation((name, ids) => ids.map((id) => `${name} ${id}`));
  service.finishProcessesOf(changes);
  expect(show.mock.calls.flatMap(([, { details = [] }]) => details.slice(1))).toEqual(losses);
});

it('asks also when a break has closed the call meanwhile', () => {
  finishProcessesOf({ Task: { deletedKeys: [17] } }, { readOnly: true, workTimestamp: new Date() });
  expect(show).toHaveBeenCalledOnce();
});

describe('of the call at hand', () => {
  const root = {
    guid: 'r',
    currentActivity: 'a',
    parallelProcessesMap: {},
    pendingActivityGuids: [],
  };
  const around = { r: root, a: { guid: 'a', parentGuid: 'r', calledInstance: 'g' } } as unknown as Instances;

  it.each([
    ['closes what was opened in it', 'a', 1],
    ['leaves alone what was opened elsewhere', null, 0],
  ])('%s', (_what, currentActivity, closed) => {
    const dismiss = vi.fn();
    const catalogue = document.body.appendChild(document.createElement('ion-modal'));
    Object.assign(catalogue, { dismiss });
    const beside = { ...around, r: { ...root, currentActivity } } as unknown as Instances;
    open({ parentGuid: 'r' }, beside).finishProcessesOf({ Task: { deletedKeys: [17] } });
    expect(dismiss).not.toHaveBeenCalled();
    show.mock.lastCall![1].buttons[0].handler();
    expect(dismiss).toHaveBeenCalledTimes(closed);
    catalogue.remove();
  });

  it('leaves an urgent call alone that is at hand meanwhile, and closes what lies beneath that', () => {
    const closed: string[] = [];
    const openDialog = (id: string) => {
      const dialog = document.body.appendChild(document.createElement('ion-modal'));
      return Object.assign(dialog, { dismiss: () => closed.push(id) });
    };
    const dialogs = [openDialog('catalogue')];
    coverDialogs();
    dialogs.push(openDialog('urgent'));
    const urgent = { ...root, guid: 'u', parentGuid: 'r', currentActivity: 'b', completedActivityGuids: [] };
    const screen = { guid: 'b', parentGuid: 'u', $type: 'bpmn:UserTask' };
    const instances = { ...around, u: urgent, b: screen } as unknown as Instances;
    open({ parentGuid: 'r' }, instances, [18], undefined, 'u').finishProcessesOf({
      Task: { deletedKeys: [17] },
    });
    show.mock.lastCall![1].buttons[0].handler();
    expect(closed).toEqual(['catalogue']);
    for (const dialog of dialogs) dialog.remove();
  });
});

it('ends a completed one at once', () => {
  finishProcessesOf({ TourData: { deletedKeys: [17] } }, { impl: 'tour-process', state: COMPLETED });
  expect(show).not.toHaveBeenCalled();
  expect(finished).toHaveBeenCalledWith(new FinishProcess('g', true));
});

it.each<[string, EntityChangeSet, Partial<ProcessInstance>]>([
  ['of another call', { Task: { deletedKeys: [18] } }, {}],
  ['of a tour with the same number', { TourData: { deletedKeys: [17] } }, {}],
  ['that only shows', { Task: { deletedKeys: [17] } }, { readOnly: true }],
  ['that has not begun', { Task: { deletedKeys: [17] } }, { state: INITIALIZED }],
  ['without a record', { Task: { deletedKeys: [17] } }, { entityId: undefined }],
])('leaves a process %s alone', (_what, changes, process) => {
  finishProcessesOf(changes, process);
  expect(show).not.toHaveBeenCalled();
  expect(finished).not.toHaveBeenCalled();
});

it('does nothing while nobody is logged in', () => {
  login.next(false);
  finishProcessesOf({ Task: { deletedKeys: [17] } }, {});
  login.next(true);
  expect(show).not.toHaveBeenCalled();
});

it.each<[string, Partial<ProcessInstance>, string | null, number]>([
  ['tells that a call is gone which was taken away when the application ended', {}, null, 1],
  ['is silent about a call that is there', { entityId: 18 }, null, 0],
  ['knows nothing of the calls of customers', { parentGuid: 'c' }, 'customer-base-process', 0],
])('at the start %s', (_, process, impl, messages) => {
  const customer = { guid: 'c', $type: 'bpmn:SubProcess', impl, state: ACTIVE, pendingActivityGuids: [] };
  open(process, impl ? ({ c: customer } as unknown as Instances) : {}).finishProcessesWithoutRecord();
  expect(show).toHaveBeenCalledTimes(messages);
  for (const [, { buttons }] of show.mock.calls) buttons[0].handler();
  // Nothing of it comes back with the call.
  expect(discard.mock.calls).toEqual(messages ? [[17, true]] : []);
});

it('waits for the server when the phone has lost all its records', () => {
  open({}, {}, []).finishProcessesWithoutRecord();
  expect(show).not.toHaveBeenCalled();
});
