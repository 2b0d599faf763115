import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AlertService } from '../platform/dialogs/alert.service';
import { FinishActivity } from '../state/oxel/oxel-engine.actions';
import { selectCurrentActivity } from '../state/oxel/activity.selectors';
import { DeadEndsService } from './dead-ends.service';
import { DYNAMIC_COMPONENT_MANIFESTS } from './hosting/dynamic-component-manifest';
import { UserTaskLoader } from './hosting/user-task-loader';
import { leadOn } from './lead-on';
import { processOf, workflowOf } from './operators/workflow.fixture';
import { RunningEngine } from './running-engine.fixture';

it('tells of a gateway without a way on: at each press, and once where it is tried again', async () => {
  localStorage.clear();
  vi.useFakeTimers();
  const alert = vi.fn();
  const engine = new RunningEngine(
    { provide: AlertService, useValue: { alert } },
    { provide: ErrorHandler, useValue: { handleError: vi.fn() } },
  );
  TestBed.inject(DeadEndsService).observe();
  const path = 'Start > User_A > Gate > User_B > End\nGate > User_C if c\nUser_C > End';
  engine.run(workflowOf(processOf('Process_Day', { impl: 'root-process' }, path)));

  engine.finish({});
  engine.finish({});
  expect(alert).toHaveBeenCalledTimes(2);

  const { guid } = engine.store.selectSnapshot(selectCurrentActivity())!;
  const trying = leadOn(engine.store, new FinishActivity(guid)).subscribe();
  await vi.advanceTimersByTimeAsync(300_000);
  trying.unsubscribe();
  expect(alert).toHaveBeenCalledTimes(3);

  engine.finish({ c: true });
  expect([engine.at, alert.mock.calls.length]).toEqual(['User_C', 3]);
  vi.useRealTimers();
});

it.each([
  ['CallTask:Sub_Without_End', 'no path to an end event | elementId: Start'],
  ['CallTask:Sub_Leading_Nowhere', 'a flow leads to an element that does not exist | elementId: User_Last'],
  ['CallTask:Sub_Misspelt', 'there is no process "Sub_Misspelt" to call'],
  ['User_Misspelt', 'elementId: User_Misspelt | there is no screen "confirmaton"'],
  ['User_Empty', 'elementId: User_Empty | "call-details" needs layoutTemplates.base'],
])('leads nobody to %s, and tells him and the log', (step, reason) => {
  localStorage.clear();
  const alert = vi.fn();
  const screens = [
    { componentId: 'confirmation' },
    { componentId: 'call-process' },
    { componentId: 'call-details', isDrawn: true },
  ];
  const engine = new RunningEngine(
    { provide: AlertService, useValue: { alert } },
    { provide: ErrorHandler, useValue: { handleError: vi.fn() } },
    { provide: DYNAMIC_COMPONENT_MANIFESTS, useValue: screens },
  );
  TestBed.inject(DeadEndsService).observe();
  const day = processOf('Process_Day', { impl: 'root-process' }, `Start > User_A > ${step} > User_B > End`);
  const nowhere = processOf('Sub_Leading_Nowhere', {}, 'Start > User_Last > End');
  const { Flow_User_Last_End: _missing, ...flowElements } = nowhere.flowElements!;
  const { User_Misspelt, User_Empty } = day.flowElements!;
  const slips = {
    User_Misspelt: { ...User_Misspelt, impl: 'confirmaton' },
    User_Empty: { ...User_Empty, impl: 'call-details' },
  };
  engine.run(
    workflowOf(
      { ...day, flowElements: { ...day.flowElements, ...slips } },
      processOf('Sub_Without_End', {}, 'Start > User_C > User_D > User_C'),
      { ...nowhere, flowElements },
    ),
  );
  engine.finish();
  expect([engine.at, alert.mock.calls.length]).toEqual(['User_A', 1]);
  expect(engine.log).toEqual([expect.stringMatching(/^workflow: /)]);
  expect(engine.log[0]).toContain(reason);
});

it('runs a called process that has nothing to show, and so needs no screen', () => {
  localStorage.clear();
  const screens = [{ componentId: 'confirmation' }];
  const engine = new RunningEngine({ provide: DYNAMIC_COMPONENT_MANIFESTS, useValue: screens });
  const path = 'Start > User_A > Call:Sub_Silent > User_B > End';
  const day = processOf('Process_Day', { impl: 'root-process' }, path);
  engine.run(workflowOf(day, processOf('Sub_Silent', {}, 'Start > Service_Send > Catch > End')));
  for (const step of ['Service_Send', 'Catch', 'User_B']) {
    engine.finish();
    expect(engine.at).toBe(step);
  }
});

it('opens a day whose first screen is empty: the side menu leads on from there', () => {
  localStorage.clear();
  const screens = [{ componentId: 'confirmation', isDrawn: true }];
  const engine = new RunningEngine({ provide: DYNAMIC_COMPONENT_MANIFESTS, useValue: screens });
  engine.run(
    workflowOf(processOf('Process_Day', { impl: 'root-process' }, 'Start > Service_Load > User_Home > End')),
  );
  engine.finish();
  expect(engine.at).toBe('User_Home');
  expect(engine.log).toEqual(['workflow: User_Home: "confirmation" needs layoutTemplates.base']);
});

it('warns of a misspelt first screen when the day comes to it, not while an operation runs before it', async () => {
  localStorage.clear();
  const alert = vi.fn();
  const engine = new RunningEngine(
    { provide: AlertService, useValue: { alert } },
    { provide: DYNAMIC_COMPONENT_MANIFESTS, useValue: [] },
  );
  const day = processOf('Process_Day', { impl: 'root-process' }, 'Start > Service_Load > User_Home > End');
  engine.run(workflowOf(day));
  const load = () => TestBed.inject(UserTaskLoader).getComponentFactory('confirmation');
  await expect(load()).rejects.toThrow();
  expect(alert).not.toHaveBeenCalled();
  engine.finish();
  await expect(load()).rejects.toThrow();
  expect(alert).toHaveBeenCalledOnce();
});
