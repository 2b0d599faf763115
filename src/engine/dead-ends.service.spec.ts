import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AlertService } from '../platform/dialogs/alert.service';
import { FinishActivity } from '../state/oxel/oxel-engine.actions';
import { selectCurrentActivity } from '../state/oxel/activity.selectors';
import { DeadEndsService } from './dead-ends.service';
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
