import { ChangeDetectionStrategy, Component, ErrorHandler } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Actions, ofActionErrored } from '@ngxs/store';
import { AlertService } from '../../platform/dialogs/alert.service';
import { selectCurrentActivity, selectTaskOutputFor } from '../../state/oxel/activity.selectors';
import { ContinueProcess, FinishActivity } from '../../state/oxel/oxel-engine.actions';
import { selectCurrentProcess } from '../../state/oxel/oxel.selectors';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { RunningEngine } from '../running-engine.fixture';
import { SubProcessBaseComponent } from './sub-process-base.component';
import { UserTaskBaseComponent } from './user-task-base.component';

@Component({ selector: 'oxel-test-task', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class TaskComponent extends UserTaskBaseComponent<{ readonly color?: string }> {}

@Component({ selector: 'oxel-test-process', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class ProcessComponent extends SubProcessBaseComponent {}

const question = vi.fn<(question: string) => Promise<boolean>>();
const handleError = vi.fn();
let engine: RunningEngine;

beforeEach(() => {
  localStorage.clear();
  question.mockReset();
  engine = new RunningEngine(
    { provide: AlertService, useValue: { yesNo: question } },
    { provide: ErrorHandler, useValue: { handleError } },
  );
});

describe('the screen of a user task', () => {
  let screen: ComponentFixture<TaskComponent>;

  beforeEach(() => {
    const process = processOf(
      'Process_Day',
      { impl: 'root-process' },
      'Start > User_A > User_B > User_C > End',
    );
    const { User_A } = process.flowElements!;
    const flowElements = { ...process.flowElements, User_A: { ...User_A, configs: { color: 'red' } } };
    engine.run(workflowOf({ ...process, flowElements }));
    screen = TestBed.createComponent(TaskComponent);
    announce();
  });

  function announce(): void {
    const { guid, parentGuid } = engine.store.selectSnapshot(selectCurrentActivity())!;
    screen.componentRef.setInput('currentActivity', { guid, parentGuid, impl: 'confirmation' });
  }

  const output = () => engine.store.selectSnapshot(selectTaskOutputFor());

  it('follows its activity, and the next one that it is given', () => {
    const { oxelActivity, configs } = screen.componentInstance;
    expect(oxelActivity()).toMatchObject({ id: 'User_A', readOnly: false });
    expect(configs()).toEqual({ color: 'red' });
    const view = oxelActivity();
    engine.finish();
    expect(oxelActivity()).toEqual({ ...view, readOnly: true, state: 2 });
    announce();
    expect(oxelActivity()).toMatchObject({ id: 'User_B', readOnly: false });
    expect(configs()).toBeNull();
  });

  it('keeps its content, locked, when an event takes its activity away', () => {
    const { oxelActivity, parentGuid } = screen.componentInstance;
    const view = oxelActivity();
    engine.store.dispatch(new ContinueProcess({ guid: parentGuid(), activityId: 'User_B' }));
    expect(engine.at).toBe('User_C');
    expect(oxelActivity()).toEqual({ ...view, readOnly: true, contentLocked: true });
  });

  it('finishes once, however often the button is tapped', () => {
    const errors: unknown[] = [];
    const failed = TestBed.inject(Actions).pipe(ofActionErrored(FinishActivity));
    failed.subscribe(({ result }) => errors.push(result.error?.message));
    const tap = () => screen.componentInstance.handleFooterButtonClick({ outputId: 'done' });
    tap();
    tap();
    expect(engine.at).toBe('User_B');
    expect(errors).toEqual([]);
    expect(output()).toMatchObject({ Id: 'done', Type: 'UserTaskOutput', TriggerItemType: 'button' });
  });

  it('asks first when its button has a question', async () => {
    const tap = (query: string) => {
      screen.componentInstance.handleFooterButtonClick({ outputId: 'done', config: { query } });
      return new Promise((resolve) => setTimeout(resolve));
    };
    question.mockResolvedValueOnce(false);
    await tap('Sure?');
    expect(engine.at).toBe('User_A');
    question.mockResolvedValueOnce(true);
    await tap('Sure?');
    expect([engine.at, question.mock.lastCall![0]]).toEqual(['User_B', 'Sure?']);
    announce();
    await tap('');
    expect([engine.at, question.mock.calls.length]).toEqual(['User_C', 2]);
  });

  it('stays when what must be done before fails', async () => {
    const save = () => Promise.reject(new Error('not saved'));
    const finished = screen.componentInstance.handleUserTaskFinished({ output: {} }, save);
    await expect(finished).rejects.toThrow('not saved');
    expect(engine.at).toBe('User_A');
  });

  it('finishes the activity that the question was about, not the one that came meanwhile', async () => {
    let answer = (_isYes: boolean) => {};
    question.mockReturnValue(new Promise((resolve) => (answer = resolve)));
    const finished = screen.componentInstance.handleUserTaskFinished({ output: { Id: 'A' }, query: 'Done?' });
    engine.finish({ Id: 'timer' });
    announce();
    answer(true);
    await finished;
    expect([engine.at, output()?.['Id']]).toEqual(['User_B', 'timer']);
  });
});

describe('the screen of a process', () => {
  it('knows the steps and the newest of them', () => {
    engine.run(
      workflowOf(
        processOf('Process_Day', { impl: 'root-process' }, 'Start > Call_A:Sub_A > User_Z > End'),
        processOf('Sub_A', { name: 'Visit' }, 'Start > User_A > Service_A > User_B > End'),
      ),
    );
    const screen = TestBed.createComponent(ProcessComponent);
    const { userActivities, currentUserActivity, oxelActivity, guid } = screen.componentInstance;
    expect([userActivities().steps, currentUserActivity(), oxelActivity(), guid()]).toEqual([
      0,
      null,
      null,
      '',
    ]);

    const process = engine.store.selectSnapshot(selectCurrentProcess())!;
    const { parentGuid } = process;
    screen.componentRef.setInput('currentActivity', {
      guid: process.guid,
      parentGuid,
      impl: 'container-process',
    });
    expect(oxelActivity()).toMatchObject({ name: 'Visit', guid: process.guid, parentGuid });
    expect(userActivities()).toMatchObject({ steps: 2, currentStep: 0, activeStep: 0 });

    engine.finish();
    expect(currentUserActivity()?.id).toBe('User_A');
    engine.finish();
    expect(currentUserActivity()?.id).toBe('User_B');
    expect(userActivities()).toMatchObject({ currentStep: 1, activeStep: 1 });

    screen.componentInstance.finishSubProcess();
    expect(engine.at).toBe('User_Z');
  });
});
