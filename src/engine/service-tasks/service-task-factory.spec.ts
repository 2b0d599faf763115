import { ErrorHandler, Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { noop } from '../../core/utility/functions/functions';
import { AlertService, type TranslatedAlertOptions } from '../../platform/dialogs/alert.service';
import { CreateOrReplace } from '../../state/entities/entities.actions';
import {
  type CurrentActivity,
  selectCurrentActivity,
  selectOperations,
  selectTaskOutputFor,
} from '../../state/oxel/activity.selectors';
import type { FlowElement, ProcessDefinition } from '../../state/oxel/definitions/workflow-definitions';
import {
  CancelProcess,
  ContinueProcess,
  FinishActivity,
  RollbackActivity,
  StartProcess,
} from '../../state/oxel/oxel-engine.actions';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { RunningEngine } from '../running-engine.fixture';
import { ServiceTaskBase } from './service-task-base';
import { ServiceTaskFactory } from './service-task-factory';
import { SERVICE_TASK_MANIFESTS } from './service-task-manifest';

const runs: string[] = [];
/** Each is answered by a call. */
const questions: (() => void)[] = [];
const reports: string[] = [];

@Injectable({ providedIn: 'root' })
class SyncDataService extends ServiceTaskBase {
  async run(guid: string, _parentGuid: string, task: CurrentActivity): Promise<void> {
    runs.push(task.id);
    if (task.configs?.['fails']) throw new Error(`${task.id} failed`);
    if (task.configs?.['asks']) {
      await new Promise<void>((resolve) => questions.push(resolve));
      return this.reportAndFinish(task, () => reports.push(task.id));
    }
    if (!task.configs?.['waits']) this.finishTask(guid, { Result: task.id });
  }
}

function dayOf(lines: string, details: Record<string, Partial<FlowElement>> = {}): ProcessDefinition {
  const process = processOf('Process_Day', { impl: 'root-process' }, lines);
  const flowElements = { ...process.flowElements };
  for (const [id, more] of Object.entries(details)) flowElements[id] = { ...flowElements[id], ...more };
  return { ...process, flowElements };
}

describe('ServiceTaskFactory', () => {
  let engine: RunningEngine;
  const errors: string[] = [];
  const loadService = vi.fn(async () => SyncDataService);
  /** What the technician presses once he reads that an operation has failed. */
  const answers: string[] = [];
  const answerTo = vi.fn(async (_text: string, { buttons }: TranslatedAlertOptions) => {
    const answer = answers.shift();
    const button = buttons!.find(({ text }) => text === answer);
    // A question without an answer stays.
    return button ? button.role : new Promise<never>(noop);
  });
  const settled = () => new Promise((resolve) => setTimeout(resolve));

  beforeEach(() => {
    localStorage.clear();
    runs.length = errors.length = answers.length = questions.length = reports.length = 0;
    answerTo.mockClear();
    engine = new RunningEngine(
      {
        provide: SERVICE_TASK_MANIFESTS,
        useValue: [{ impl: 'sync-data', loadService }],
      },
      { provide: AlertService, useValue: { answerTo } },
      { provide: ErrorHandler, useValue: { handleError: (error: Error) => errors.push(error.message) } },
    );
    TestBed.inject(ServiceTaskFactory).registerServiceActionListener();
  });

  it('runs one operation after the other up to the next screen', async () => {
    engine.run(workflowOf(dayOf('Start > Service_A > Service_B > User_A > Service_C > User_B > End')));
    await settled();
    expect([runs, engine.at]).toEqual([['Service_A', 'Service_B'], 'User_A']);
    engine.finish();
    await settled();
    expect([runs.at(-1), engine.at]).toEqual(['Service_C', 'User_B']);
  });

  it('never runs an activity twice in a row, not even over a logout', async () => {
    engine.run(
      workflowOf(dayOf('Start > Service_A > User_A > End', { Service_A: { configs: { waits: 1 } } })),
    );
    await settled();
    const login = TestBed.inject(LoginSubject);
    login.next(false);
    login.next(true);
    await settled();
    expect(runs).toEqual(['Service_A']);
  });

  it('runs none again that is under way, wherever the technician goes meanwhile', async () => {
    engine.run(
      workflowOf(
        dayOf(
          `Start > Service_A > User_A > End
           Start_Signal > Service_B > User_B > End_2`,
          { Service_A: { configs: { waits: 1 } } },
        ),
      ),
    );
    await settled();
    const guid = engine.store.selectSnapshot(selectOxelState).currentProcess!;
    const start = { id: 'Process_Day', startEventId: 'Start_Signal', parentGuid: guid };
    engine.store.dispatch(new StartProcess(start));
    await settled();
    expect(engine.at).toBe('User_B');
    engine.store.dispatch(new ContinueProcess({ guid }));
    await settled();
    expect([engine.at, runs]).toEqual(['Service_A', ['Service_A', 'Service_B']]);
  });

  it('runs an activity again that was taken back', async () => {
    engine.run(
      workflowOf(dayOf('Start > User_A > Service_A > End', { Service_A: { configs: { waits: 1 } } })),
    );
    for (const times of [1, 2]) {
      vi.setSystemTime(times);
      engine.finish();
      await settled();
      expect([runs.length, engine.at]).toEqual([times, 'Service_A']);
      const { guid } = engine.store.selectSnapshot(selectCurrentActivity())!;
      engine.store.dispatch(new RollbackActivity(guid));
    }
    vi.useRealTimers();
  });

  it('reports nothing from a step that an event has left while the technician was asked', async () => {
    engine.run(
      workflowOf(
        dayOf('Start > Service_A > User_A > End\nTimer@Service_A > User_B > End', {
          Service_A: { configs: { asks: 1 } },
        }),
      ),
    );
    await settled();
    const guid = engine.store.selectSnapshot(selectOxelState).currentProcess!;
    engine.store.dispatch(new ContinueProcess({ guid, activityId: 'Timer' }));
    questions[0]();
    await settled();
    expect([engine.at, reports]).toEqual(['User_B', []]);
  });

  it('asks again in a process that was left meanwhile, once the technician is back to work in it', async () => {
    const call = processOf('Sub_Call', { impl: 'call-process' }, 'Start > Service_A > User_A > End');
    const flowElements = {
      ...call.flowElements,
      Service_A: { ...call.flowElements!['Service_A'], configs: { asks: 1 } },
    };
    const day = 'Start > User_List > CallTask:Sub_Call > End\nCancel@CallTask > User_List';
    engine.run(workflowOf(dayOf(day), { ...call, flowElements }));
    engine.choose(17);
    await settled();
    engine.store.dispatch(new CancelProcess());
    questions[0]();
    await settled();
    expect([engine.at, reports]).toEqual(['User_List', []]);
    engine.finish({ Type: 'CallListOutput', readonly: true }, 17);
    await settled();
    expect([engine.at, runs]).toEqual(['Service_A', ['Service_A']]);
    engine.store.dispatch(new CancelProcess());
    engine.choose(17);
    await settled();
    questions[1]();
    await settled();
    expect([engine.at, reports]).toEqual(['User_A', ['Service_A']]);
  });

  it('looks for work again each minute of a day that has none', async () => {
    vi.useFakeTimers();
    const lines = 'Start > Service_A > Gate > User_A > End\nGate > End if Result';
    engine.run(workflowOf(dayOf(lines)));
    await vi.advanceTimersByTimeAsync(59_000);
    expect(runs).toHaveLength(1);
    await vi.advanceTimersByTimeAsync(121_000);
    expect(runs).toHaveLength(4);
    vi.useRealTimers();
  });

  it('goes on behind an operation once the records open a way, also in what a message has started', async () => {
    vi.useFakeTimers();
    const conditionExpression = {
      _type: 'TRUTHY_CHECK',
      v: { _type: 'PROPERTY_VALUE', e: 'Module', p: 'Name' },
    } as const;
    const lines = `Start > Service_A > Gate > User_A > End
                   Gate > End if never
                   Start_Message > Service_News > Gate_News > User_News > End_2
                   Gate_News > End_2 if never`;
    engine.run(
      workflowOf(
        dayOf(lines, {
          Flow_Gate_User_A: { conditionExpression },
          Flow_Gate_News_User_News: { conditionExpression },
        }),
      ),
    );
    const parentGuid = engine.store.selectSnapshot(selectOxelState).currentProcess;
    engine.store.dispatch(new StartProcess({ id: 'Process_Day', startEventId: 'Start_Message', parentGuid }));
    await vi.advanceTimersByTimeAsync(90_000);
    const waiting = engine.store.selectSnapshot(selectOperations).map(({ id }) => id);
    expect(waiting).toEqual(['Service_A', 'Service_News']);
    engine.store.dispatch(new CreateOrReplace('Module', [{ Nr: 1, Name: 'M_PLOQ' }]));
    await vi.advanceTimersByTimeAsync(60_000);
    expect(engine.at).toBe('User_News');
    engine.finish();
    expect(engine.at).toBe('User_A');
    expect(runs).toEqual(['Service_A', 'Service_News']);
    vi.useRealTimers();
  });

  it('leaves the page its time when operations lead back to each other', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
    engine.run(
      workflowOf(dayOf('Start > Service_A > Gate\nGate > Service_A if Result\nGate > User_A > End')),
    );
    await vi.advanceTimersByTimeAsync(0);
    const atOnce = runs.length;
    expect(atOnce).toBeLessThan(1000);
    await vi.advanceTimersByTimeAsync(120_000);
    expect(runs).toHaveLength(atOnce + 2);
    vi.useRealTimers();
  });

  it('leaves a technician alone who does something else on such a day', async () => {
    vi.useFakeTimers();
    const lines = `Start > Service_A > Gate > User_A > End\nGate > End if Result
                   Start_Signal > User_Customer > End_2`;
    engine.run(workflowOf(dayOf(lines)));
    await vi.advanceTimersByTimeAsync(30_000);
    const guid = engine.store.selectSnapshot(selectOxelState).currentProcess!;
    const start = { id: 'Process_Day', startEventId: 'Start_Signal', parentGuid: guid };
    engine.store.dispatch(new StartProcess(start));
    await vi.advanceTimersByTimeAsync(60_000);
    expect([engine.at, runs.length]).toEqual(['User_Customer', 1]);
    engine.store.dispatch(new ContinueProcess({ guid }));
    await vi.advanceTimersByTimeAsync(0);
    expect(runs).toHaveLength(2);
    vi.useRealTimers();
  });

  it('runs an operation that could not be fetched as soon as the network is back', async () => {
    loadService.mockRejectedValueOnce(new TypeError('Importing a module script failed.'));
    engine.run(workflowOf(dayOf('Start > Service_A > User_A > End')));
    await settled();
    expect([engine.at, errors]).toEqual(['Service_A', ['Importing a module script failed.']]);
    expect(answerTo).not.toHaveBeenCalled();
    window.dispatchEvent(new Event('online'));
    await settled();
    window.dispatchEvent(new Event('online'));
    await settled();
    expect([engine.at, runs]).toEqual(['User_A', ['Service_A']]);
  });

  it('reports what fails and serves the next activity', async () => {
    const lines = 'Start > Service_A > User_A > Service_B > User_B > End';
    engine.run(
      workflowOf(dayOf(lines, { Service_A: { configs: { fails: 1 } }, Service_B: { impl: 'syncdata' } })),
    );
    await settled();
    expect(engine.at).toBe('Service_A');
    engine.finish();
    engine.finish();
    await settled();
    expect(errors).toEqual(['Service_A failed', 'unknown service task class syncdata']);
    expect(engine.log).toContain('workflow: there is no operation "syncdata"');
  });

  it.each([
    ['tries again as often as the technician wants', ['Retry', 'Retry'], 3, 'Service_A', 3],
    ['goes back to the screen before', ['Retry', 'Back'], 2, 'User_A', 2],
  ])('tells of what fails, and %s', async (_, pressed, times, at, told) => {
    answers.push(
      ...pressed.map((text) => ({ Retry: 'global_label_button_try_again', Back: 'global_back' })[text]!),
    );
    engine.run(
      workflowOf(
        dayOf('Start > User_A > Service_A > User_B > End', { Service_A: { configs: { fails: 1 } } }),
      ),
    );
    engine.finish();
    await settled();
    expect([runs.length, engine.at, answerTo.mock.calls.length]).toEqual([times, at, told]);
  });

  it('offers no way back where there is none, and asks nothing about a step that was left', async () => {
    const day = dayOf('Start > Service_A > User_A > End', { Service_A: { configs: { fails: 1 } } });
    engine.run(workflowOf(day));
    engine.finish();
    await settled();
    expect([errors, answerTo.mock.calls]).toEqual([['Service_A failed'], []]);

    engine.finish();
    await settled();
    expect(answerTo.mock.lastCall![1].buttons!.map(({ text }) => text)).toEqual([
      'common_close',
      'global_label_button_try_again',
    ]);
  });

  it.each(['SYNC-DATA', 'sync-data-'])('finds an operation written as %s', async (impl) => {
    const task = await TestBed.inject(ServiceTaskFactory).getServiceTaskByName(impl);
    expect(task).toBeInstanceOf(SyncDataService);
  });

  it('runs the operations of a reminder while the technician stays at his work', async () => {
    const lines = `
      Start > User_A > End
      Start_Signal > Catch > Service_A > Service_B > User_Remind > End
      Start_Signal_Other > User_Other > End`;
    engine.run(workflowOf(dayOf(lines)));
    const parentGuid = engine.store.selectSnapshot(selectOxelState).currentProcess;
    for (const startEventId of ['Start_Signal', 'Start_Signal_Other'])
      engine.store.dispatch(new StartProcess({ id: 'Process_Day', startEventId, parentGuid }));
    const { instances } = engine.store.selectSnapshot(selectOxelState);
    const event = Object.values(instances).find(({ id }) => id === 'Catch')!;
    engine.store.dispatch(new FinishActivity(event.guid));
    expect(engine.at).toBe('User_Other');
    await vi.waitFor(() => expect(engine.at).toBe('User_Remind'));
    expect(runs).toEqual(['Service_A', 'Service_B']);
  });

  it('gives an operation beside the day that has failed another chance when the technician is back', async () => {
    const lines = 'Start > User_A > End\nStart_Signal > Service_B > User_B > End_2';
    engine.run(workflowOf(dayOf(lines, { Service_B: { configs: { fails: 1 } } })));
    const guid = engine.store.selectSnapshot(selectOxelState).currentProcess!;
    const start = { id: 'Process_Day', startEventId: 'Start_Signal', parentGuid: guid };
    answers.push('common_close');
    engine.store.dispatch(new StartProcess(start));
    await settled();
    const beside = engine.store.selectSnapshot(selectCurrentActivity())!.parentGuid;
    engine.store.dispatch(new ContinueProcess({ guid }));
    await settled();
    expect([engine.at, runs]).toEqual(['User_A', ['Service_B']]);
    engine.store.dispatch(new ContinueProcess({ guid: beside }));
    await settled();
    expect([engine.at, runs]).toEqual(['Service_B', ['Service_B', 'Service_B']]);
  });

  it('runs the next operation also when a hint has come over the work meanwhile', async () => {
    const lines = `Start > User_A > Service_A > Service_B > User_B > End
                   Start_Signal > User_Hint > End_2`;
    engine.run(workflowOf(dayOf(lines, { Service_A: { configs: { asks: 1 } } })));
    engine.finish();
    await settled();
    const parentGuid = engine.store.selectSnapshot(selectOxelState).currentProcess;
    engine.store.dispatch(new StartProcess({ id: 'Process_Day', startEventId: 'Start_Signal', parentGuid }));
    questions[0]();
    await settled();
    expect([engine.at, runs]).toEqual(['User_Hint', ['Service_A', 'Service_B']]);
    const output = engine.store.selectSnapshot(selectTaskOutputFor(parentGuid));
    expect(output).toMatchObject({ Result: 'Service_B' });
    engine.finish();
    expect(engine.at).toBe('User_B');
  });

  it('runs all operations of two lines that begin in the same moment', async () => {
    const lines = `
      Start > User_A > End
      Start_Signal > Service_A > Service_B > End
      Start_Signal_Other > Service_C > Service_D > End`;
    engine.run(workflowOf(dayOf(lines)));
    const parentGuid = engine.store.selectSnapshot(selectOxelState).currentProcess;
    for (const startEventId of ['Start_Signal', 'Start_Signal_Other'])
      engine.store.dispatch(new StartProcess({ id: 'Process_Day', startEventId, parentGuid }));
    await vi.waitFor(() =>
      expect(runs.toSorted()).toEqual(['Service_A', 'Service_B', 'Service_C', 'Service_D']),
    );
    expect(engine.at).toBe('User_A');
  });

  it('runs the operations of what a message has started beside those of the day', async () => {
    engine.run(
      workflowOf(
        dayOf(
          `Start > Service_A > User_A > End
           Start_Message > Service_News > User_News > End_2`,
          { Service_A: { configs: { waits: 1 } } },
        ),
      ),
    );
    const parentGuid = engine.store.selectSnapshot(selectOxelState).currentProcess;
    engine.store.dispatch(new StartProcess({ id: 'Process_Day', startEventId: 'Start_Message', parentGuid }));
    await settled();
    expect(runs).toEqual(['Service_A', 'Service_News']);
    expect(engine.at).toBe('User_News');
    engine.finish();
    expect(engine.at).toBe('Service_A');
  });
});
