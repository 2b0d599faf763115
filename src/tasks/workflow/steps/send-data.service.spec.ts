import { TestBed } from '@angular/core/testing';
import type { Task } from '../../../core/entities/entity-types';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import { SendDataService } from './send-data.service';

describe('SendDataService', () => {
  const due = new Date(2024, 2, 5, 9, 30);
  const call = { Nr: 17, Duration: 90, DateFrom: due, Name: 'Rossi', DepotStop: true };
  let trial: TaskTrial;

  beforeEach(() => (trial = new TaskTrial()));

  it.each<[string, unknown, keyof Task, unknown]>([
    ['a text', 'Call of {{ Task.Name }}', 'Comment', 'Call of Rossi'],
    ['a text by language', [{ lang: 'de', text: 'Hallo {{ Task.Name }}' }], 'Comment', 'Hallo Rossi'],
    ['a date and time', '{{ Task.DateFrom }}', 'TourArrival', due],
    ['a number that is shown as a duration', '{{ Task.Duration }}', 'SetupTime', 90],
    ['a truth value that is shown as a word', '{{ Task.DepotStop }}', 'IsNewCustomer', true],
    ['a value that is no text', 4, 'Status', 4],
    ['nothing for a number', '{{ Task.Info }}', 'SetupTime', null],
    ['nothing for what is no number', 'no number', 'SetupTime', null],
    ['an empty text', '{{ Task.Info }}', 'Comment', ''],
  ])('writes %s', async (_, data, entityField, expected) => {
    trial.hold('Task', call).reach({ entityName: 'Task', entityField, data, forceSync: 1 });
    await trial.run(SendDataService);
    expect(trial.record('Task', 17)?.[entityField]).toEqual(expected);
    const options = { immediateWrite: true };
    expect(trial.dataService.upsert).toHaveBeenCalledWith(
      'Task',
      [expect.anything()],
      [entityField],
      options,
    );
    expect(trial.isFinished).toBe(true);
  });

  it.each<[keyof Task, number]>([
    ['PaymentAmountPaid', 1250.5],
    ['SetupTime', 1250],
  ])('writes into %s the number that was typed into a field for texts', async (entityField, expected) => {
    const configs = { entityName: 'Task', entityField, data: '{{ Output.typed }}' };
    trial.hold('Task', call).reach(configs, { Type: 'UserTaskOutput', typed: '1.250,50 €' });
    await trial.run(SendDataService);
    expect(trial.record('Task', 17)?.[entityField]).toBe(expected);
  });

  it('tells also of a record that waits for its number: the request that makes it may have left', async () => {
    const order = { NR: -1, TaskNr: 17 };
    trial.hold('Task', call).hold('MaterialOrder', order);
    trial.reach({ entityName: 'MaterialOrder', entityField: 'Quantity', data: '{{ Task.Duration }}' });
    await trial.run(SendDataService);
    expect(trial.record('MaterialOrder', -1)).toEqual({ ...order, Quantity: 90 });
    const changed = [{ ...order, Quantity: 90 }];
    const options = { immediateWrite: false };
    expect(trial.dataService.upsert).toHaveBeenCalledWith('MaterialOrder', changed, ['Quantity'], options);
  });

  it('writes to no customer before anything leads to one', async () => {
    trial.hold('Customer', { Nr: 3 }, { Nr: 4 });
    const lines = 'Start > Service_Tried > User_Next > End';
    trial.engine.run(workflowOf(processOf('Process_Day', { impl: 'root-process' }, lines)));
    const configs = { entityName: 'Customer', entityField: 'Info', data: 'noted' };
    const task = { ...trial.engine.store.selectSnapshot(selectCurrentActivity())!, configs };
    await TestBed.inject(SendDataService).run(task.guid, task.parentGuid, task);
    expect([trial.record('Customer', 3), trial.engine.at]).toEqual([{ Nr: 3 }, 'User_Next']);
  });

  it('leaves a field as it is whose text cannot be filled', async () => {
    const data = "{{@if(date(Task.Name) == '2024-05-01')}}today{{#else}}later{{/if}}";
    trial.hold('Task', call).reach({ entityName: 'Task', entityField: 'Name', data });
    await trial.run(SendDataService);
    expect([trial.record('Task', 17), trial.isFinished]).toEqual([call, true]);
  });

  it('writes to no field that the server does not have, and says so once', async () => {
    const alert = vi.fn();
    trial = new TaskTrial({ provide: AlertService, useValue: { alert } });
    for (let day = 0; day < 2; day++) {
      trial.hold('Task', call).reach({ entityName: 'Task', entityField: 'Comnent', data: 'x' });
      await trial.run(SendDataService);
      expect([trial.dataService.upsert.mock.calls, trial.isFinished]).toEqual([[], true]);
    }
    expect(alert).toHaveBeenCalledOnce();
    expect(trial.engine.log).toEqual(['workflow: Service_Tried: there is no field Task.Comnent']);
  });

  it('goes on without a record', async () => {
    await trial.reach({ entityName: 'Customer', entityField: 'Name', data: 'x' }).run(SendDataService);
    expect([trial.dataService.upsert.mock.calls, trial.isFinished]).toEqual([[], true]);
  });
});
