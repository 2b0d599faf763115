import { TestBed } from '@angular/core/testing';
import { selectCurrentActivity } from '../../state/oxel/activity.selectors';
import { ContinueProcess, StartProcess } from '../../state/oxel/oxel-engine.actions';
import { selectTopProcessGuid } from '../../state/oxel/oxel.selectors';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { RunningEngine } from '../running-engine.fixture';
import { WayBackService } from './way-back.service';

function openPool(pool: string): RunningEngine {
  localStorage.clear();
  return new RunningEngine().run(
    workflowOf(
      processOf(
        'Process_Day',
        { impl: 'root-process' },
        `Start > User_Day > CallTask:Sub_Pool > End
         Cancel@CallTask > User_Day
         Start_Signal > CallTask_Other:Sub_Other > End_2
         Cancel_Other@CallTask_Other > User_Left > End_2`,
      ),
      processOf('Sub_Pool', { impl: 'call-pool-process' }, pool),
      processOf('Sub_Other', { impl: 'call-process' }, 'Start > User_Other > End'),
    ),
  );
}

it.each([
  ['to the list', 'Start > User_Pool > Service_Taken > End', 2, 'User_Pool'],
  ['out of a process without a screen', 'Start > Service_Taken > End', 1, 'User_Day'],
])('leads back %s', (_, pool, steps, at) => {
  const engine = openPool(pool);
  for (let step = 0; step < steps; step++) engine.finish();
  const taken = engine.store.selectSnapshot(selectCurrentActivity())!;
  expect(taken.id).toBe('Service_Taken');
  TestBed.inject(WayBackService).goBack(taken.guid, taken.parentGuid);
  expect(engine.at).toBe(at);
});

it('leads back to where a process was called that has neither a screen nor a way out', () => {
  localStorage.clear();
  const day = 'Start > User_Day > CallTask:Sub_Call > End';
  const engine = new RunningEngine().run(
    workflowOf(
      processOf('Process_Day', { impl: 'root-process' }, day),
      processOf('Sub_Call', { impl: 'call-process' }, 'Start > Service_Taken > End'),
    ),
  );
  engine.finish();
  const { guid, parentGuid } = engine.store.selectSnapshot(selectCurrentActivity())!;
  const wayBack = TestBed.inject(WayBackService);
  expect(wayBack.exists(parentGuid)).toBe(true);
  wayBack.goBack(guid, parentGuid);
  expect(engine.at).toBe('User_Day');
  engine.finish();
  expect(engine.at).toBe('Service_Taken');
});

it('leaves the call alone that the technician has turned to meanwhile', () => {
  const engine = openPool('Start > Service_Taken > End');
  engine.finish();
  const taken = engine.store.selectSnapshot(selectCurrentActivity())!;
  const day = engine.store.selectSnapshot(selectTopProcessGuid)!;
  engine.store.dispatch(
    new StartProcess({ id: 'Process_Day', startEventId: 'Start_Signal', parentGuid: day }),
  );
  TestBed.inject(WayBackService).goBack(taken.guid, taken.parentGuid);
  expect(engine.at).toBe('User_Other');
  engine.store.dispatch(new ContinueProcess({ guid: day }));
  expect(engine.at).toBe('User_Day');
});
