import { TestBed } from '@angular/core/testing';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { RunningEngine } from '../../../engine/running-engine.fixture';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import { ContinueProcess, StartProcess } from '../../../state/oxel/oxel-engine.actions';
import { selectTopProcessGuid } from '../../../state/oxel/oxel.selectors';
import { ResponseService } from '../../../sync/answers/response.service';
import { DataService } from '../../../sync/data/data.service';
import { WebServiceResultCode as Code } from '../../../sync/messages/web-service-result-code';
import type { QVResponse } from '../../../sync/transport/qv-response';
import { PoolRefusalsService } from './pool-refusals.service';

const alert = vi.fn();
const sync = vi.fn();

function openPool(pool: string): RunningEngine {
  localStorage.clear();
  const engine = new RunningEngine(
    { provide: AlertService, useValue: { alert } },
    { provide: DataService, useValue: { registerEntities: vi.fn(), reportAppStart: vi.fn(), sync } },
    { provide: ResponseService, useValue: { handleResponseError: ({ success }: QVResponse) => success } },
  );
  return engine.run(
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

beforeEach(() => vi.clearAllMocks());

it.each([
  ['to the list', 'Start > User_Pool > Service_Taken > End', 2, 'User_Pool'],
  ['out of a process without a screen', 'Start > Service_Taken > End', 1, 'User_Day'],
])('leads back %s', (_, pool, steps, at) => {
  const engine = openPool(pool);
  for (let step = 0; step < steps; step++) engine.finish();
  const taken = engine.store.selectSnapshot(selectCurrentActivity())!;
  expect(taken.id).toBe('Service_Taken');
  TestBed.inject(PoolRefusalsService).goBack(taken.guid, taken.parentGuid);
  expect(engine.at).toBe(at);
});

it('leaves the call alone that the technician has turned to meanwhile', () => {
  const engine = openPool('Start > Service_Taken > End');
  engine.finish();
  const taken = engine.store.selectSnapshot(selectCurrentActivity())!;
  const day = engine.store.selectSnapshot(selectTopProcessGuid)!;
  engine.store.dispatch(
    new StartProcess({ id: 'Process_Day', startEventId: 'Start_Signal', parentGuid: day }),
  );
  TestBed.inject(PoolRefusalsService).goBack(taken.guid, taken.parentGuid);
  expect(engine.at).toBe('User_Other');
  engine.store.dispatch(new ContinueProcess({ guid: day }));
  expect(engine.at).toBe('User_Day');
});

it.each<[string, Partial<QVResponse>, boolean, string | undefined]>([
  ['accepts', { success: true, httpStatus: 200 }, true, undefined],
  [
    'knows another active call',
    { httpStatus: 200, result: Code.RueckmeldungAuftragFalscheReihenfolge },
    false,
    'callprocess_taskerror_call_pool_other_task_active',
  ],
  [
    'refuses for a reason of its own',
    { httpStatus: 200, result: 77 },
    false,
    'callprocess_taskerror_activecallchanged',
  ],
  ['fails', { httpStatus: 503 }, false, 'global_connection_error'],
  ['is silent, which is told already', { httpStatus: 0 }, false, undefined],
])('tells what there is to tell when the server %s', async (_, answer, isAccepted, message) => {
  openPool('Start > User_Pool > End');
  expect(await TestBed.inject(PoolRefusalsService).isAccepted(answer as QVResponse)).toBe(isAccepted);
  expect(alert.mock.lastCall?.[0]).toBe(message);
  expect(sync).toHaveBeenCalledTimes(answer.httpStatus === 200 && !isAccepted ? 1 : 0);
});
