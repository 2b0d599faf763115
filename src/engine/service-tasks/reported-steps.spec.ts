import { inject, Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngxs/store';
import { type CurrentActivity, selectCurrentActivity } from '../../state/oxel/activity.selectors';
import { FinishActivity, StartRootProcess, UpdateDefinitions } from '../../state/oxel/oxel-engine.actions';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { MobileSetCallStateRequest } from '../../sync/messages/calls/mobile-set-call-state';
import { RequestService } from '../../sync/queue/request.service';
import { ModelServer } from '../../sync/queue/trials/model-server.fixture';
import { Phone } from '../../sync/queue/trials/phone.fixture';
import {
  minutes,
  pass,
  seconds,
  useRealTime,
  useVirtualTime,
} from '../../sync/queue/trials/virtual-time.fixture';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { OxelEngineState } from '../state/oxel-engine.state';
import { withStateStorage } from '../state/state-storage';
import { ServiceTaskBase } from './service-task-base';
import { ServiceTaskFactory } from './service-task-factory';
import { SERVICE_TASK_MANIFESTS } from './service-task-manifest';

const calls = [17, 18];
/** The engine's state as the device has it when the operation begins: what follows is stored a moment later. */
let stateAtBegin = '';

/** Arrives at two calls with one tap. */
@Injectable({ providedIn: 'root' })
class ArriveService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly request = inject(RequestService);

  async run(_guid: string, _parentGuid: string, task: CurrentActivity): Promise<void> {
    stateAtBegin = JSON.stringify(this.store.selectSnapshot(selectOxelState));
    const Timestamp = new Date();
    await this.reportAndFinish(task, () =>
      this.request.addRequests(
        calls.map((CallNr) => ({
          request: new MobileSetCallStateRequest({ CallNr, State: 5, Timestamp }),
          localChanges: this.entityData.update('Task', CallNr, { TourArrival: Timestamp }),
        })),
      ),
    );
  }
}

describe('A step that has reported', () => {
  let server: ModelServer;
  let phone: Phone;
  const store = () => TestBed.inject(Store);
  const at = () => store().selectSnapshot(selectCurrentActivity());

  async function start(): Promise<void> {
    await Promise.all([phone.start(), pass(seconds(3))]);
    TestBed.inject(ServiceTaskFactory).registerServiceActionListener();
  }

  async function reachArrival(): Promise<void> {
    localStorage.clear();
    server = new ModelServer();
    for (const call of calls) server.put('Task', call, { Status: 4 });
    phone = new Phone(server);
    phone.engine = OxelEngineState;
    phone.providers.push(withStateStorage(['oxel', 'app']), {
      provide: SERVICE_TASK_MANIFESTS,
      useValue: [{ impl: 'arrive', loadService: async () => ArriveService }],
    });
    await start();
    const day = processOf(
      'Process_Day',
      { impl: 'root-process' },
      'Start > User_A > Service_Arrive > User_B > End',
    );
    const flowElements = {
      ...day.flowElements,
      Service_Arrive: { ...day.flowElements!['Service_Arrive'], impl: 'arrive' },
    };
    store().dispatch([
      new UpdateDefinitions({ rootElements: workflowOf({ ...day, flowElements }) }, 1, 1),
      new StartRootProcess(),
    ]);
    await pass(seconds(5));
  }

  beforeEach(() => useVirtualTime());
  afterEach(useRealTime);

  it('does not report again, wherever in it the application ends', async () => {
    for (let steps = 1; steps <= 30; steps++) {
      await reachArrival();
      phone.killAfterSteps(steps);
      store().dispatch(new FinishActivity(at()!.guid));
      await pass(seconds(1));
      phone.kill();
      localStorage.setItem('oxel', stateAtBegin);
      await pass(minutes(10));
      await start();
      await pass(minutes(2));
      const reports = server.received.filter(({ ws }) => ws === 'MobileSetCallState');
      const told = new Set(reports.map(({ body }) => body));
      expect([at()?.id, told.size], `killed after ${steps} steps`).toEqual(['User_B', calls.length]);
      phone.kill();
    }
  });
});
