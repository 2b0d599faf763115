import { TestBed } from '@angular/core/testing';
import example from '../../../server/demo/workflow/example.json';
import { CreateOrReplace, SetActive } from '../../state/entities/entities.actions';
import { selectActiveId } from '../../state/entities/entities.selectors';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { ConditionNode } from '../../state/oxel/definitions/condition-node';
import type {
  FlowElement,
  ProcessDefinition,
  RootElements,
} from '../../state/oxel/definitions/workflow-definitions';
import { selectOperations, selectTaskOutputFor } from '../../state/oxel/activity.selectors';
import {
  CancelProcess,
  ContinueProcess,
  FinishActivity,
  SetCallProcessItemReadOnly,
  StartProcess,
} from '../../state/oxel/oxel-engine.actions';
import { selectCurrentProcess, selectOxelState, selectProcessChain } from '../../state/oxel/oxel.selectors';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { PushNotificationService } from '../push/push-notification.service';
import { RunningEngine } from '../running-engine.fixture';
import { BpmnEventStreamInitializer } from './bpmn-event-stream-initializer';

const minute = 60_000;

let engine: RunningEngine;

/** @param records what the local database holds: it is in the store before anything listens */
function open(...records: CreateOrReplace[]): RunningEngine {
  engine = new RunningEngine();
  engine.store.dispatch(records);
  TestBed.inject(BpmnEventStreamInitializer).init();
  return engine;
}

/** Lets the time pass while the application is closed. */
async function reopenAfter(milliseconds: number, ...records: CreateOrReplace[]): Promise<void> {
  await vi.advanceTimersByTimeAsync(0);
  TestBed.resetTestingModule();
  vi.setSystemTime(Date.now() + milliseconds);
  open(...records);
  await vi.advanceTimersByTimeAsync(0);
}

const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

/** Gives elements of a process more than their names tell. */
function withElements(
  process: ProcessDefinition,
  details: Record<string, Partial<FlowElement>>,
): ProcessDefinition {
  const flowElements = { ...process.flowElements };
  for (const [id, more] of Object.entries(details)) flowElements[id] = { ...flowElements[id], ...more };
  return { ...process, flowElements };
}

const timerOf = (body: string) => ({
  eventDefinitions: [{ $type: BpmnElementType.TimerEvent, timeDuration: { body } }],
});
const isSet = (p: string, e = 'Module'): ConditionNode => ({
  _type: 'TRUTHY_CHECK',
  v: { _type: 'PROPERTY_VALUE', e, p },
});
const onMessage = { eventDefinitions: [{ $type: BpmnElementType.MessageEvent }] };

beforeEach(() => {
  localStorage.clear();
  vi.useFakeTimers();
});

afterEach(() => vi.useRealTimers());

describe('timers', () => {
  function driveToCall(): void {
    open().run(example.rootElements as unknown as RootElements);
    engine.store.dispatch(new CreateOrReplace('Task', [{ Nr: 17, Id: 'C-17', Status: 3 }]));
    engine.finish({ TourData: { Nr: 5 } }, 5);
    engine.choose(17);
    engine.finish();
    expect(engine.at).toBe('Task_Drive');
  }

  it('interrupt a step that takes too long, and no other', async () => {
    driveToCall();
    await pass(2 * minute - 1);
    expect(engine.at).toBe('Task_Drive');
    await pass(1);
    expect(engine.at).toBe('Task_Remind');

    engine.finish();
    await pass(minute);
    engine.finish();
    await pass(10 * minute);
    expect(engine.at).toBe('Task_Arrival');
  });

  it('remind once at the next start of what was over while the application was closed', async () => {
    driveToCall();
    await reopenAfter(3 * minute);
    expect(engine.at).toBe('Task_Remind');
    engine.finish();
    await pass(2 * minute - 1);
    expect(engine.at).toBe('Task_Drive');
  });

  it('interrupt a called process, whose record stays the active one', async () => {
    open(new CreateOrReplace('Task', [{ Nr: 17, Status: 3 }]));
    engine.store.dispatch(new SetActive('Task', 17));
    const day = processOf(
      'Process_Day',
      { impl: 'root-process' },
      `Start > CallTask_A:Sub_Call > End
       Timer_Call@CallTask_A > User_Late > End_2`,
    );
    engine.run(
      workflowOf(
        withElements(day, { Timer_Call: timerOf('PT1H') }),
        processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_A > User_B > End'),
      ),
    );
    await pass(30 * minute);
    engine.finish();
    expect(engine.at).toBe('User_B');
    await pass(30 * minute);
    expect(engine.at).toBe('User_Late');
    expect(engine.store.selectSnapshot(selectActiveId('Task'))).toBe(17);
  });

  it('on a call count from its opening for work, and let anyone look at it in peace', async () => {
    open(new CreateOrReplace('Task', [{ Nr: 17, Status: 3 }]));
    const day = processOf(
      'Process_Day',
      { impl: 'root-process' },
      `Start > User_List > CallTask_A:Sub_Call > End
       Timer_Call@CallTask_A > User_Remind > CallTask_A`,
    );
    engine.run(
      workflowOf(
        withElements(day, { Timer_Call: timerOf('PT1H') }),
        processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_A > User_B > End'),
      ),
    );
    engine.finish({ Type: 'CallListOutput', readonly: true }, 17);
    await pass(90 * minute);
    expect(engine.at).toBeUndefined();
    const { guid } = engine.store.selectSnapshot(selectCurrentProcess())!;
    engine.store.dispatch(new SetCallProcessItemReadOnly({ [guid]: false }));
    await pass(60 * minute - 1);
    expect(engine.at).toBe('User_A');
    await pass(1);
    expect(engine.at).toBe('User_Remind');
    engine.finish({});
    await pass(minute);
    expect(engine.at).toBe('User_A');
  });

  it.each(['User_Late', 'Service_Late'])(
    'of no length, such as on the way next door, interrupt their step once: %s',
    async (behind) => {
      const process = processOf(
        'Process_Day',
        { impl: 'root-process' },
        `Start > User_Drive > User_Arrive > End\nTimer_Late@User_Drive > ${behind} > User_Drive`,
      );
      open().run(workflowOf(withElements(process, { Timer_Late: timerOf('PT0M') })));
      await pass(0);
      expect(engine.at).toBe(behind);
      engine.finish();
      await pass(minute);
      expect(engine.at).toBe('User_Drive');
    },
  );

  it('leave the technician where he is when their call was left', async () => {
    driveToCall();
    engine.store.dispatch(new CancelProcess());
    await pass(10 * minute);
    expect(engine.at).toBe('Task_List');
  });
});

describe('events that start a process beside the others', () => {
  const day = (start: string, event: Partial<FlowElement>) =>
    workflowOf(
      withElements(
        processOf(
          'Process_Day',
          { impl: 'root-process' },
          `Start > User_List > End\n${start} > User_Hint > End_B`,
        ),
        { [start]: event },
      ),
    );

  it('fire once in a process when they are timers', async () => {
    open().run(day('Start_Timer', timerOf('PT1M')));
    await pass(minute - 1);
    expect(engine.at).toBe('User_List');
    await pass(1);
    expect(engine.at).toBe('User_Hint');

    engine.finish();
    await pass(10 * minute);
    expect(engine.at).toBe('User_List');
    await reopenAfter(minute);
    expect(engine.at).toBe('User_List');
  });

  it('count from the opening of a call for work, not from a look at it before', async () => {
    open(new CreateOrReplace('Task', [{ Nr: 17, Status: 3 }]));
    const call = processOf(
      'Sub_Call',
      { impl: 'call-process' },
      'Start > User_A > User_B > End\nStart_Timer > User_Hint > End_B',
    );
    engine.run(
      workflowOf(
        processOf('Process_Day', { impl: 'root-process' }, 'Start > User_List > CallTask:Sub_Call > End'),
        withElements(call, { Start_Timer: timerOf('PT10M') }),
      ),
    );
    engine.finish({ Type: 'CallListOutput', readonly: true }, 17);
    await pass(20 * minute);
    expect(engine.at).toBeUndefined();

    const { guid } = engine.store.selectSnapshot(selectCurrentProcess())!;
    engine.store.dispatch(new SetCallProcessItemReadOnly({ [guid]: false }));
    await pass(10 * minute - 1);
    expect(engine.at).toBe('User_A');
    await pass(1);
    expect(engine.at).toBe('User_Hint');
  });

  it('leave whoever looks back at a call in peace that has ended before its reminder came', async () => {
    open(new CreateOrReplace('Task', [{ Nr: 17, Status: 3 }]));
    const lines = `
      Start > Throw:Start_Signal > User_A > End
      Start_Signal > Catch > User_Hint > End_B`;
    const call = processOf('Sub_Call', { impl: 'call-process' }, lines);
    const day = `
      Start > User_List > Gate
      Gate > CallTask:Sub_Call > User_List if Type
      Gate > End else`;
    engine.run(
      workflowOf(
        processOf('Process_Day', { impl: 'root-process' }, day),
        withElements(call, { Catch: timerOf('PT10M') }),
      ),
    );
    engine.choose(17);
    engine.finish();
    expect(engine.at).toBe('User_List');
    engine.finish({ Type: 'CallListOutput', readonly: true }, 17);
    await pass(20 * minute);
    expect(engine.store.selectSnapshot(selectCurrentProcess())).toMatchObject({ impl: 'call-process' });
  });

  it.each(['Start_Signal', 'Start_Message'])('wait on beside a closed or ended call: %s', async (begin) => {
    open(new CreateOrReplace('Task', [{ Nr: 17, Status: 3 }]));
    const lines = `Start > User_A > End\n${begin} > Catch > User_Hint > End_B`;
    const call = processOf('Sub_Call', { impl: 'call-process' }, lines);
    const day = processOf('Day', { impl: 'root-process' }, 'Start > User > CallTask:Sub_Call > User_B > End');
    engine.run(workflowOf(day, withElements(call, { Catch: timerOf('PT30M') })));
    engine.choose(17);
    const { guid } = engine.store.selectSnapshot(selectCurrentProcess())!;
    engine.store.dispatch(new StartProcess({ id: 'Sub_Call', startEventId: begin, parentGuid: guid }));
    if (begin === 'Start_Message') engine.finish();
    else engine.store.dispatch(new SetCallProcessItemReadOnly({ [guid]: true }));
    await pass(30 * minute);
    expect(engine.at).toBe('User_Hint');
  });

  it('end a break on time beside a call that was left', async () => {
    open(new CreateOrReplace('Task', [{ Nr: 17, Status: 3 }]));
    const call = processOf(
      'Sub_Call',
      { impl: 'call-process' },
      'Start > User_A > End\nStart_Signal > Catch > Service_Back > End_B',
    );
    const lines = 'Start > User > CallTask:Sub_Call > End\nCancel@CallTask > User';
    const day = processOf('Day', { impl: 'root-process' }, lines);
    engine.run(workflowOf(day, withElements(call, { Catch: timerOf('PT30M') })));
    engine.choose(17);
    const { guid: parentGuid } = engine.store.selectSnapshot(selectCurrentProcess())!;
    engine.store.dispatch(new StartProcess({ id: 'Sub_Call', startEventId: 'Start_Signal', parentGuid }));
    engine.store.dispatch(new CancelProcess());
    await pass(30 * minute);
    expect(engine.at).toBe('User');
    expect(engine.store.selectSnapshot(selectOperations).map(({ id }) => id)).toEqual(['Service_Back']);
  });

  it('let the operations beside a call that has ended run on, up to the next of them', async () => {
    open(new CreateOrReplace('Task', [{ Nr: 17, Status: 3 }]));
    const lines = `Start > User_A > End
                   Start_Signal > Catch > Service_A > Service_B > Catch_2 > Service_C > End_B`;
    const call = processOf('Sub_Call', { impl: 'call-process' }, lines);
    const day = processOf('Day', { impl: 'root-process' }, 'Start > User > CallTask:Sub_Call > User_B > End');
    engine.run(workflowOf(day, withElements(call, { Catch: timerOf('PT30M'), Catch_2: timerOf('PT30M') })));
    engine.choose(17);
    const { guid: parentGuid } = engine.store.selectSnapshot(selectCurrentProcess())!;
    engine.store.dispatch(new StartProcess({ id: 'Sub_Call', startEventId: 'Start_Signal', parentGuid }));
    await pass(30 * minute);
    engine.finish();
    for (const operation of ['Service_A', 'Service_B']) {
      const [{ id, guid }] = engine.store.selectSnapshot(selectOperations);
      expect(id).toBe(operation);
      engine.store.dispatch(new FinishActivity(guid));
    }
    await pass(30 * minute);
    expect(engine.store.selectSnapshot(selectOperations)).toEqual([]);
  });

  it.each(['looked at', 'closed'])(
    'stay away from a room that was left open in a call that is %s',
    async (how) => {
      open(new CreateOrReplace('Task', [{ Nr: 17, Status: 3 }]));
      const lines = 'Start > User_A > Service > End\nTimer@User_A > User_Hint > End';
      const room = withElements(processOf('Sub_Room', {}, lines), { Timer: timerOf('PT30M') });
      const call = processOf('Sub_Call', { impl: 'call-process' }, 'Start > Call:Sub_Room > User_B > End');
      const day = 'Start > User > CallTask:Sub_Call > End\nCancel@CallTask > User';
      engine.run(workflowOf(processOf('Day', { impl: 'root-process' }, day), call, room));
      engine.choose(17);
      const [{ guid }, { guid: callGuid }] = engine.store.selectSnapshot(selectProcessChain());
      if (how === 'looked at') {
        engine.store.dispatch(new ContinueProcess({ guid, activityId: 'Cancel' }));
        engine.finish({ Type: 'CallListOutput', readonly: true }, 17);
      } else engine.store.dispatch(new SetCallProcessItemReadOnly({ [callGuid]: true }));
      await pass(30 * minute);
      expect(engine.at).toBe('User_A');
      // Its buttons can be pressed, so what is behind them has to run.
      engine.finish();
      expect(engine.store.selectSnapshot(selectOperations).map(({ id }) => id)).toEqual(['Service']);
    },
  );

  it('fire on each change to true when they are conditions', async () => {
    const condition: ConditionNode = {
      _type: 'BINARY',
      bin: '==',
      l: { _type: 'PROPERTY_VALUE', e: 'Module', p: 'Name' },
      r: 'alarm',
    };
    const moduleOf = (Name: string) => new CreateOrReplace('Module', [{ Nr: 1, Name }]);
    const setModule = (Name: string) => {
      engine.store.dispatch(moduleOf(Name));
      return pass(0);
    };
    open().run(
      day('Start_Condition', { eventDefinitions: [{ $type: BpmnElementType.ConditionalEvent, condition }] }),
    );
    await setModule('quiet');
    expect(engine.at).toBe('User_List');
    await setModule('alarm');
    expect(engine.at).toBe('User_Hint');

    engine.finish();
    await reopenAfter(minute, moduleOf('alarm'));
    expect(engine.at).toBe('User_List');

    await setModule('quiet');
    await setModule('alarm');
    expect(engine.at).toBe('User_Hint');
  });

  it('stay away when one value is set and the other cleared: both never held', async () => {
    const setCall = (Comment: string, Info: string) => {
      engine.store.dispatch(new CreateOrReplace('Task', [{ Nr: 17, Comment, Info }]));
      return pass(0);
    };
    const condition: ConditionNode = { _type: 'AND', l: isSet('Comment', 'Task'), r: isSet('Info', 'Task') };
    open().run(
      day('Start_Condition', { eventDefinitions: [{ $type: BpmnElementType.ConditionalEvent, condition }] }),
    );
    await setCall('', 'set');
    await setCall('set', '');
    await setCall('', 'set');
    expect(engine.at).toBe('User_List');
    await setCall('set', 'set');
    expect(engine.at).toBe('User_Hint');
  });
});

describe('messages', () => {
  const push = (message: string) => TestBed.inject(PushNotificationService).addPushNotification({ message });

  it('start one process after the other, each with its own message', async () => {
    open().run(
      workflowOf(
        processOf(
          'Process_Day',
          { impl: 'root-process' },
          `Start > User_List > End
           Start_MessageA > User_NewsA > End_A
           Start_MessageB > User_NewsB > End_B`,
        ),
      ),
    );
    await push('first');
    await push('second');
    const seen: unknown[] = [];
    while (engine.at !== 'User_List') {
      seen.push([engine.at, engine.store.selectSnapshot(selectTaskOutputFor())?.['message']]);
      engine.finish();
      await pass(0);
    }
    expect(seen.toSorted()).toEqual([
      ['User_NewsA', 'first'],
      ['User_NewsA', 'second'],
      ['User_NewsB', 'first'],
      ['User_NewsB', 'second'],
    ]);
  });

  it('reach a step that comes later, and a step that comes again only once', async () => {
    const process = processOf(
      'Process_Day',
      { impl: 'root-process' },
      `Start > User_A > User_B > End
       Timer_B@User_B > User_News > User_B`,
    );
    open().run(workflowOf(withElements(process, { Timer_B: onMessage })));
    await push('news');
    expect(engine.at).toBe('User_A');
    engine.finish();
    await pass(0);
    expect(engine.at).toBe('User_News');
    engine.finish();
    await pass(0);
    expect(engine.at).toBe('User_B');
    await push('more news');
    expect(engine.at).toBe('User_News');
  });

  it('and times are forgotten at logout; what is waited for at the next login counts again', async () => {
    const process = processOf(
      'Process_Day',
      { impl: 'root-process' },
      `Start > User_A > End
       Timer_Late@User_A > User_Late > End_2
       Timer_News@User_A > User_News > End_3`,
    );
    open().run(workflowOf(withElements(process, { Timer_Late: timerOf('PT5M'), Timer_News: onMessage })));
    const login = TestBed.inject(LoginSubject);
    login.next(false);
    await push('for nobody');
    await pass(10 * minute);
    expect(engine.at).toBe('User_A');
    login.next(true);
    expect(engine.at).toBe('User_A');
    await pass(0);
    expect(engine.at).toBe('User_Late');
  });
});

describe('events on the way', () => {
  const waiting = () =>
    workflowOf(
      withElements(
        processOf(
          'Process_Day',
          { impl: 'root-process' },
          `Start > Wait > Catch_Time > User_Late > End_1
           Wait > Catch_Soon > User_Soon > Catch_Pause > User_Next > End_2`,
        ),
        { Catch_Time: timerOf('PT10M'), Catch_Soon: timerOf('PT2M'), Catch_Pause: timerOf('PT1M') },
      ),
    );

  it('let the first one decide behind a gateway, and hold a process until theirs happens', async () => {
    open().run(waiting());
    await pass(2 * minute);
    expect(engine.at).toBe('User_Soon');
    engine.finish();
    await pass(minute - 1);
    expect(engine.at).toBe('Catch_Pause');
    await pass(minute * 20);
    expect(engine.at).toBe('User_Next');
  });

  it('decide once when all of them are over', async () => {
    open().run(waiting());
    await reopenAfter(60 * minute);
    const chosen = engine.at;
    await pass(minute);
    expect(chosen).toMatch(/User_(Late|Soon)/);
    expect(engine.at).toBe(chosen);
  });

  it.each([
    ['a hint comes once', 'User_Hint', ['User_Hint', 'User_A', 'User_Menu', 'User_Hint', 'User_A']],
    ['operations go on', 'Service_Next', Array(5).fill('Service_Next')],
  ])('interrupt a step while a condition holds: %s', async (_, behind, expected) => {
    const isOffline: ConditionNode = {
      _type: 'FALSY_CHECK',
      v: { _type: 'PROPERTY_VALUE', e: 'Device', p: 'Online' },
    };
    const process = processOf(
      'Process_Day',
      { impl: 'root-process' },
      `Start > User_Menu > Gate > User_A > User_Menu
       Gate > End if over
       Gate > User_A else
       Timer_Offline@User_A > ${behind} > User_A`,
    );
    const event = { eventDefinitions: [{ $type: BpmnElementType.ConditionalEvent, condition: isOffline }] };
    open().run(workflowOf(withElements(process, { Timer_Offline: event })));
    const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
    const seen: unknown[] = [];
    for (let step = 0; step < 5; step++) {
      engine.finish({});
      await pass(0);
      seen.push(engine.at);
    }
    online.mockRestore();
    expect(seen).toEqual(expected);
  });

  const whileNamed = {
    eventDefinitions: [{ $type: BpmnElementType.ConditionalEvent, condition: isSet('Id') }],
  };

  it.each([
    ['a timer', timerOf('PT1M'), 'M1', 'User_A'],
    ['a condition', whileNamed, 'M1', 'User_A'],
    ['no condition that is over', whileNamed, '', 'Catch'],
  ])('come again when no way was open behind them: %s', async (_, event, Id, at) => {
    open(new CreateOrReplace('Module', [{ Nr: 1, Id: 'M1' }]));
    const process = processOf(
      'Process_Day',
      { impl: 'root-process' },
      'Start > Catch > Gate > User_A > End\nGate > End if never',
    );
    const details = { Catch: event, Flow_Gate_User_A: { conditionExpression: isSet('Name') } };
    engine.run(workflowOf(withElements(process, details)));
    await pass(minute * 1.5);
    expect(engine.at).toBe('Catch');
    engine.store.dispatch(new CreateOrReplace('Module', [{ Nr: 1, Id, Name: 'M_PLOQ' }]));
    await pass(minute);
    expect(engine.at).toBe(at);
  });

  it('leave the page its time when a condition ends each day as soon as it begins', async () => {
    const process = processOf(
      'Process_Day',
      { impl: 'root-process' },
      'Start > User_A > End\nTimer_Over@User_A > End_2',
    );
    const event = {
      eventDefinitions: [{ $type: BpmnElementType.ConditionalEvent, condition: isSet('Name') }],
    };
    open().run(workflowOf(withElements(process, { Timer_Over: event })));
    const days = new Set<string | undefined>();
    engine.store.select(selectOxelState).subscribe(({ currentProcess }) => {
      days.add(currentProcess);
      if (days.size === 200) engine.store.dispatch(new CreateOrReplace('Module', [{ Nr: 1, Name: '' }]));
    });
    engine.store.dispatch(new CreateOrReplace('Module', [{ Nr: 1, Name: 'over' }]));
    await pass(minute / 2);
    expect(days.size).toBeLessThan(100);
    expect(engine.at).toBe('User_A');
  });

  it('are left out when nobody can tell their time', async () => {
    const process = processOf('Process_Day', { impl: 'root-process' }, 'Start > Catch_Time > User_A > End');
    open().run(workflowOf(withElements(process, { Catch_Time: timerOf('900000') })));
    await pass(60 * minute);
    expect(engine.at).toBe('Catch_Time');
    expect(engine.log).toEqual(['a timer of the workflow never fires, "900000" is no duration']);
  });
});
