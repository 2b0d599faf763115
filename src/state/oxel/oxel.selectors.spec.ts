import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore, State, Store, type TypedSelector } from '@ngxs/store';
import {
  selectActivityIndexes,
  selectActivityView,
  selectCurrentActivity,
  selectCurrentServiceTask,
  selectLastUserActivity,
  selectTaskOutputFor,
  selectUserActivityList,
} from './activity.selectors';
import { isAttachedProcess } from './attached-process';
import type { RootElements } from './definitions/workflow-definitions';
import {
  type ActivityInstance,
  type Instance,
  InstanceState,
  notStartedGuid,
  type ProcessInstance,
} from './instances';
import { oxelEngineDefaults, OxelStateToken } from './oxel-engine-state';
import {
  selectCancelable,
  selectCurrentNonParallelProcess,
  selectCurrentProcessGuid,
  selectLineLabel,
  selectOxelState,
  selectProcessChain,
  selectProcessTitle,
  selectTopProcessGuid,
} from './oxel.selectors';
import { selectWorkLevels } from './work-levels.selectors';

@State({ name: OxelStateToken, defaults: oxelEngineDefaults })
@Injectable()
class EngineState {}

const rootElements: RootElements = {
  Day: {
    id: 'Day',
    $type: 'bpmn:Process',
    name: 'Working day',
    flowElements: {
      User_List: { id: 'User_List', $type: 'bpmn:UserTask', name: 'List', impl: 'call-list' },
      Call: { id: 'Call', $type: 'bpmn:CallActivity' },
      Service: { id: 'Service', $type: 'bpmn:ServiceTask', configs: { State: 4 } },
    },
  },
  Sub_Part: {
    id: 'Sub_Part',
    $type: 'bpmn:SubProcess',
    configs: { mainEntity: 'Customer' },
    flowElements: {},
  },
};

let store: Store;

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideStore([EngineState])] });
  store = TestBed.inject(Store);
});

/** Puts these instances into the store; the first one is the root process. */
function run(instances: Instance[], currentOverlayProcess?: string): void {
  const byGuid = Object.fromEntries(instances.map((instance) => [instance.guid, instance]));
  const [{ guid: currentProcess }] = instances;
  const oxel = { ...oxelEngineDefaults, definitions: { rootElements }, instances: byGuid };
  store.reset({ ...store.snapshot(), oxel: { ...oxel, currentProcess, currentOverlayProcess } });
}

function process(guid: string, parentGuid: string, fields: Partial<ProcessInstance> = {}): ProcessInstance {
  return {
    guid,
    parentGuid,
    id: 'Day',
    $type: 'bpmn:SubProcess',
    impl: 'container-process',
    triggerEventId: 'Start',
    state: InstanceState.ACTIVE,
    readOnly: false,
    currentIndex: 0,
    currentActivity: null,
    completedActivityGuids: [],
    pendingActivityGuids: [],
    activeParallelProcess: '',
    parallelProcessesMap: {},
    multiInstanceExecutions: {},
    startTimestamp: new Date(0),
    ...fields,
  };
}

function activity(guid: string, parentGuid: string, id: string, calledInstance?: string): ActivityInstance {
  const { $type } = rootElements['Day'].flowElements![id];
  return { guid, parentGuid, id, $type, state: InstanceState.ACTIVE, calledInstance };
}

const get = <T>(selector: TypedSelector<T>): T => store.selectSnapshot(selector);

describe('without a process', () => {
  it('everything that asks for the current one gives nothing', () => {
    expect(get(selectTopProcessGuid)).toBeUndefined();
    expect(get(selectProcessChain())).toEqual([]);
    expect(get(selectCurrentProcessGuid())).toBe('');
    expect(get(selectCurrentActivity())).toBeNull();
    expect(get(selectUserActivityList('gone'))).toEqual([]);
  });
});

it('a main line without a title goes by the name of its workflow', () => {
  run([process('root', '', { $type: 'bpmn:Process', impl: 'root-process' })]);
  expect(get(selectProcessTitle)).toBe('');
  expect(get(selectLineLabel)).toBe('Working day');
});

describe('a parallel process shown in place of the root process', () => {
  beforeEach(() => {
    run([
      process('root', '', {
        $type: 'bpmn:Process',
        impl: 'root-process',
        entityId: 3,
        title: 'Today',
        currentActivity: 'call',
        activeParallelProcess: 'beside',
        parallelProcessesMap: { Start_Beside: 'beside' },
      }),
      activity('call', 'root', 'Call', 'called'),
      process('called', 'root', { impl: 'call-process', entityId: 17 }),
      process('beside', 'root', { $type: 'bpmn:ParallelProcess', currentActivity: 'service' }),
      activity('service', 'beside', 'Service'),
      process('ended', 'beside', { id: 'Sub_Part', entityId: 4, state: InstanceState.COMPLETED }),
      process('left', 'called', { id: 'Sub_Part', entityId: 4 }),
    ]);
  });

  it('is the current one, also after a process that it called has ended', () => {
    expect(get(selectTopProcessGuid)).toBe('beside');
    expect(get(selectCurrentProcessGuid())).toBe('beside');
    expect(get(selectCurrentServiceTask)).toMatchObject({ guid: 'service', configs: { State: 4 } });
  });

  it('leaves the header to the process it belongs to', () => {
    expect(get(selectCurrentNonParallelProcess())?.guid).toBe('root');
    expect(get(selectProcessTitle)).toBe('Today');
    expect(get(selectCancelable)).toBe(false);
  });

  it('works on the records of the processes beside it', () => {
    const recordsOf = (guid: string) => get(selectWorkLevels(guid)).map(({ own }) => own);
    expect(recordsOf('beside')).toEqual([
      null,
      { entityName: 'Task', entityId: 17 },
      { entityName: 'Engineer', entityId: 3 },
    ]);
    expect(recordsOf('left')[0]).toEqual({ entityName: 'Customer', entityId: 4 });
  });

  it('keeps the events of everything under way, not of what was left', () => {
    const guids = ['root', 'called', 'beside', 'ended', 'left'];
    expect(guids.filter((guid) => isAttachedProcess(get(selectOxelState), guid))).toEqual([
      'root',
      'called',
      'beside',
    ]);
  });
});

describe('the steps of a process', () => {
  beforeEach(() => {
    run([
      process('root', '', {
        currentActivity: 'c',
        completedActivityGuids: ['a', 'b'],
        pendingActivityGuids: ['d'],
        lockBefore: 'b',
      }),
      activity('a', 'root', 'User_List'),
      activity('b', 'root', 'Service'),
      activity('c', 'root', 'Call', 'called'),
      activity('d', 'root', 'User_List', notStartedGuid),
    ]);
  });

  it('are listed as far as a user sees them', () => {
    expect(get(selectUserActivityList('root')).map(({ guid }) => guid)).toEqual(['a', 'called', 'd']);
    expect(get(selectActivityIndexes('root'))).toEqual({ activeIndex: 1, currentIndex: 0 });
    expect(get(selectLastUserActivity('root'))?.guid).toBe('called');
  });

  it.each([
    ['a', true, true],
    ['b', true, false],
    ['c', false, false],
  ])('show how much may be changed in %s', (guid, readOnly, contentLocked) => {
    expect(get(selectActivityView(guid, 'root'))).toMatchObject({ readOnly, contentLocked });
  });

  it('give a screen no new view when something else changes', () => {
    const view = selectActivityView('a', 'root');
    const before = get(view);
    const { oxel } = store.snapshot();
    const root = { ...oxel.instances.root, title: 'New' };
    store.reset({ ...store.snapshot(), oxel: { ...oxel, instances: { ...oxel.instances, root } } });
    expect(get(view)).toBe(before);
  });
});

it.each([
  ['has a screen', 'User_List', 'message'],
  ['has yet to show one', 'Service', 'day'],
])(
  'steps read the output of their own line of work while what a message has started %s',
  (_, step, atHand) => {
    const $type = 'bpmn:ParallelProcess';
    run(
      [
        process('root', '', { currentActivity: 'call', lastTaskOutput: { Id: 'earlier' } }),
        activity('call', 'root', 'Call', 'called'),
        process('called', 'root', { lastTaskOutput: { Id: 'day' } }),
        process('urgent', 'root', { $type, currentActivity: 'a', lastTaskOutput: { Id: 'message' } }),
        activity('a', 'urgent', step),
        process('reminder', 'root', { $type, lastTaskOutput: { Id: 'beside' } }),
      ],
      'urgent',
    );
    const read = [undefined, 'urgent', 'called', 'root', 'reminder'].map(
      (guid) => get(selectTaskOutputFor(guid))?.['Id'],
    );
    expect(read).toEqual([atHand, 'message', 'day', 'day', 'beside']);
  },
);
