import { TestBed } from '@angular/core/testing';
import { Actions, ofActionErrored, provideStore, Store } from '@ngxs/store';
import example from '../../../server/demo/workflow/example.json';
import type { EntityId } from '../../core/entities/entity-slice';
import { base64EncodeUtf8 } from '../../core/utility/files/base64';
import { LocalizationFake } from '../../expressions/services/services.fixture';
import { OxelEnvironmentToken } from '../../platform/environment/environment.token';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { SetActiveResource } from '../../state/app/app.actions';
import { AppState } from '../../state/app/app.state';
import { CreateOrReplace, SetActive } from '../../state/entities/entities.actions';
import { EntitiesState } from '../../state/entities/entities.state';
import { selectCurrentActivity, selectCurrentServiceTask } from '../../state/oxel/activity.selectors';
import {
  CancelProcess,
  FinishActivity,
  StartRootProcess,
  UpdateDefinitions,
  UpdateFlowElementDefinitions,
} from '../../state/oxel/oxel-engine.actions';
import { selectElementDefinition, selectInstances, selectOxelState } from '../../state/oxel/oxel.selectors';
import type { TaskOutput } from '../../state/oxel/task-output';
import { FileLogService } from '../../storage/log/file-log.service';
import { selectCallAtHand } from '../../state/oxel/work-levels.selectors';
import { DataService } from '../../sync/data/data.service';
import { EnteredWork } from '../../sync/data/entered-work';
import { RequestQueue } from '../../sync/queue/request-queue';
import { transformWorkflow } from '../loader/transform-workflow';
import { OxelEngineState } from './oxel-engine.state';
import { withStateStorage } from './state-storage';

const workflow = transformWorkflow(base64EncodeUtf8(JSON.stringify(example)))!;
const callChosen = { Type: 'CallListOutput', readonly: false };

let store: Store;
let dataService: Pick<DataService, 'registerEntities' | 'reportAppStart'>;
let errors: (string | undefined)[];

/** Opens the application with what the device has kept. */
function openApplication(): void {
  TestBed.resetTestingModule();
  dataService = { registerEntities: vi.fn(), reportAppStart: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      provideStore(
        [AppState, OxelEngineState, EntitiesState],
        { developmentMode: true },
        withStateStorage(['oxel', 'app', 'entities.Task.activeId']),
      ),
      { provide: LocalizationService, useClass: LocalizationFake },
      { provide: OxelEnvironmentToken, useValue: {} },
      { provide: DataService, useValue: dataService },
      { provide: EnteredWork, useValue: { isToBeSettled: () => false } },
      { provide: RequestQueue, useValue: {} },
      { provide: FileLogService, useValue: { writeLogError: vi.fn() } },
    ],
  });
  store = TestBed.inject(Store);
  errors = [];
  const failed = TestBed.inject(Actions).pipe(ofActionErrored(FinishActivity, CancelProcess));
  failed.subscribe(({ result }) => errors.push(result.error?.message));
}

function finish(output?: TaskOutput, activeId?: EntityId): void {
  const { guid } = store.selectSnapshot(selectCurrentActivity())!;
  store.dispatch(new FinishActivity(guid, output, activeId)).subscribe({ error: () => undefined });
}

const at = () => store.selectSnapshot(selectCurrentActivity())?.id;

beforeEach(() => {
  localStorage.clear();
  openApplication();
  store.dispatch([
    new SetActiveResource('ann'),
    new CreateOrReplace('Task', [{ Nr: 17, Id: 'C-17', Status: 3 }]),
    new UpdateDefinitions(workflow, 1, 2),
    new StartRootProcess(),
  ]);
});

describe('the engine in the store', () => {
  it('takes the workflow over with the types that it needs', () => {
    expect(store.selectSnapshot(selectOxelState)).toMatchObject({
      workflow: { No: 1, Version: 2 },
      registeredEntities: ['Engineer', 'TourData', 'Task', 'TaskType', 'Customer', 'Settings', 'Module'],
    });
    store.dispatch(new UpdateFlowElementDefinitions('Task_List', { name: 'My calls' }));
    expect(store.selectSnapshot(selectElementDefinition('Task_List'))).toMatchObject({
      name: 'My calls',
      impl: 'call-list',
    });
  });

  it('goes on where the technician was when the application is opened again', async () => {
    finish({ TourData: { Nr: 5 } }, 5);
    store.dispatch(new SetActive('Task', 17));
    finish(callChosen, 17);
    finish();
    expect(at()).toBe('Task_Drive');
    const { startTimestamp } = store.selectSnapshot(selectCurrentActivity())!;

    await new Promise((resolve) => setTimeout(resolve));
    openApplication();
    expect(at()).toBe('Task_Drive');
    expect(store.selectSnapshot(selectCurrentActivity())!.startTimestamp).toEqual(startTimestamp);
    expect(store.selectSnapshot(selectCallAtHand)).toBe(17);
    expect(dataService.registerEntities).toHaveBeenCalledWith(expect.arrayContaining(['Task']));
    expect(dataService.reportAppStart).toHaveBeenCalledOnce();
  });

  it('finds times as times again, and texts that look like one as texts', async () => {
    const text = '2026-03-05T07:30:00.000+01:00';
    store.dispatch(
      new UpdateFlowElementDefinitions('Task_List', {
        name: text,
        configs: { from: text, startTimestamp: text },
      }),
    );
    finish({ Type: 'UserTaskOutput', Id: text }, 5);
    const before = store.selectSnapshot(selectOxelState);

    await new Promise((resolve) => setTimeout(resolve));
    openApplication();
    expect(store.selectSnapshot(selectOxelState)).toEqual(before);
  });

  it('stays with a call that was left until another one is chosen', () => {
    finish({ TourData: { Nr: 5 } }, 5);
    store.dispatch(new SetActive('Task', 17));
    finish(callChosen, 17);
    expect(store.selectSnapshot(selectCallAtHand)).toBe(17);
    store.dispatch(new CancelProcess());
    expect(at()).toBe('Task_List');
    expect(store.selectSnapshot(selectCallAtHand)).toBe(17);
    store.dispatch(new SetActive('Task', 18));
    expect(store.selectSnapshot(selectCallAtHand)).toBe(18);
  });

  it('refuses the second of two taps', () => {
    finish({ TourData: { Nr: 5 } }, 5);
    const { guid } = store.selectSnapshot(selectCurrentActivity())!;
    const serviceTasks: (string | undefined)[] = [];
    store.select(selectCurrentServiceTask).subscribe((task) => serviceTasks.push(task?.id));
    for (let tap = 0; tap < 2; tap++) {
      store.dispatch(new FinishActivity(guid, callChosen, 17)).subscribe({ error: () => undefined });
    }
    expect(serviceTasks).toEqual([undefined, 'Task_Approach']);
    expect(errors).toEqual(['Unable to finish activity because it is not active in process']);
  });

  it('leaves the screen usable when a gateway has no way to go', () => {
    finish({ TourData: { Nr: 5 } }, 5);
    store.dispatch(new UpdateFlowElementDefinitions('Gateway_List', { default: undefined }));
    const before = store.selectSnapshot(selectInstances);
    finish({ Type: 'UserTaskOutput' });
    expect(errors).toEqual([
      'Unable to handle gateway because no valid condition was found | elementId: Gateway_List',
    ]);
    expect(store.selectSnapshot(selectInstances)).toBe(before);
    finish(callChosen, 17);
    expect(at()).toBe('Task_Approach');
  });
});
