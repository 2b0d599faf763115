import { importProvidersFrom, provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { stubObservers } from '../../../core/utility/functions/idle-observers.fixture';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { ClearEngine } from '../../../state/oxel/oxel-engine.actions';
import { selectCurrentProcess } from '../../../state/oxel/oxel.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { ObjectAssignmentModalComponent } from './object-assignment-modal.component';

const dismiss = vi.fn(async () => true);

/** Inside the call: a round for each of its devices. */
function beginRound({ engine }: TaskTrial): void {
  const day = processOf('Day', { impl: 'root-process' }, 'Start > User_List > CallTask_A:Sub_Call > End');
  const call = processOf('Sub_Call', { impl: 'call-process' }, 'Start > CallTask_B:Sub_Device > End');
  const configs = { mainEntity: 'Object' };
  const device = processOf('Sub_Device', { impl: 'container-process', configs }, 'Start > User_Which > End');
  engine.store.dispatch(new ClearEngine());
  engine.run(workflowOf(day, call, device));
  engine.finish({ Type: 'CallListOutput' }, 17);
}

async function open(begin = (trial: TaskTrial): unknown => trial.reach()): Promise<{
  trial: TaskTrial;
  tap: (text: string) => Promise<void>;
  press: (id: string) => Promise<void>;
}> {
  const trial = new TaskTrial(
    provideZonelessChangeDetection(),
    importProvidersFrom(TranslocoTestingModule.forRoot({ langs: {} })),
    { provide: ModalController, useValue: { dismiss } },
  )
    .hold('Task', { Nr: 17, CustomerNr: 2, ObjectNr: 12 })
    .hold('Object', { Nr: 11, Id: 'Pump 1', CustomerNr: 2 }, { Nr: 12, Id: 'Pump 2', CustomerNr: 2 });
  begin(trial);
  const modal = TestBed.createComponent(ObjectAssignmentModalComponent);
  const process = trial.engine.store.selectSnapshot(selectCurrentProcess())!;
  modal.componentRef.setInput('processGuid', process.guid);
  await modal.whenStable();
  const element: HTMLElement = modal.nativeElement;
  return {
    trial,
    tap: async (text) => {
      modal.componentInstance['chosenNr'].set(text === 'Pump 1' ? 11 : 12);
      await modal.whenStable();
    },
    press: async (id) => {
      element.querySelector(`#${id}`)!.dispatchEvent(new CustomEvent('buttonClick'));
      await vi.waitFor(() => expect(dismiss).toHaveBeenCalled());
    },
  };
}

beforeEach(() => {
  dismiss.mockClear();
  stubObservers();
});

afterEach(() => vi.unstubAllGlobals());

it('shows the new object at once, and lets its message alone carry it', async () => {
  const { trial, tap, press } = await open();
  await tap('Pump 1');
  await press('close_modal_ok');
  expect(trial.record('Task', 17)?.ObjectNr).toBe(11);
  expect(trial.sent.map(({ request, localChanges }) => [{ ...request }, localChanges])).toEqual([
    [{ CallNr: 17, ObjectNr: '11' }, { Task: { 17: { ObjectNr: 11 } } }],
  ]);
  // No fields are named that the next synchronisation would send.
  expect(trial.dataService.upsert).toHaveBeenCalledExactlyOnceWith('Task', [expect.anything()]);
});

it('turns the steps that follow to the new object, whichever was looked at before', async () => {
  const { trial, tap, press } = await open(beginRound);
  const parentGuid = trial.engine.store.selectSnapshot(selectCurrentProcess())!.guid;
  const entityData = TestBed.inject(EntityDataService);
  entityData.setActiveId('Object', 12, parentGuid);
  await tap('Pump 1');
  await press('close_modal_ok');
  expect(entityData.getActiveId({ parentGuid }, 'Object')).toBe(11);
});

it.each([
  ['OK without a choice', null, 'close_modal_ok'],
  ['cancelling', 'Pump 1', 'close_modal_cancel'],
])('changes nothing by %s', async (_, choice, button) => {
  const { trial, tap, press } = await open();
  if (choice) await tap(choice);
  await press(button);
  expect([trial.record('Task', 17)?.ObjectNr, trial.sent]).toEqual([12, []]);
});
