import { TestBed } from '@angular/core/testing';
import type { Task } from '../../../core/entities/entity-types';
import { SyncContext } from '../../../core/entities/sync-context';
import type { CallListItem } from '../../../work/day/call-list-item';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { LoadingSpinnerService } from '../../../platform/dialogs/loading-spinner.service';
import { SetActive } from '../../../state/entities/entities.actions';
import { selectActiveId } from '../../../state/entities/entities.selectors';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { SyncContextService } from '../../../sync/data/sync-context.service';
import { LoadCallByIdService } from './load-call-by-id.service';
import { TaskListService } from '../../../work/task-list/task-list.service';
import { SelectCallService } from './select-call.service';

const activeId = ({ engine }: TaskTrial, name: string) => engine.store.selectSnapshot(selectActiveId(name));

describe('SelectCallService', () => {
  const getTaskList = vi.fn();
  const tour = { provide: TaskListService, useValue: { getTaskList } };

  it.each<[string, object, number]>([
    ['a call', { Type: 'task', data: { Nr: 18 } }, 18],
    ['a call that carries others', { Type: 'container', data: { Nr: 18 }, children: [] }, 18],
    ['a break', { Type: 'break', data: {} }, 19],
  ])('hands on %s that comes next, and turns to the next call', async (_, next, active) => {
    getTaskList.mockReturnValue([next, { Type: 'task', data: { Nr: 19 } }] as CallListItem[]);
    const trial = new TaskTrial(tour).hold('Task', { Nr: 17 }, { Nr: 18 }).reach();
    trial.engine.store.dispatch(new SetActive('Task', 17));
    await trial.run(SelectCallService);
    expect([activeId(trial, 'Task'), trial.output]).toEqual([active, next]);
  });
});

describe('LoadCallByIdService', () => {
  const dismiss = vi.fn();
  const spinner = {
    provide: LoadingSpinnerService,
    useValue: { showLoadingSpinner: async () => ({ dismiss }) },
  };

  const answerTo = vi.fn<AlertService['answerTo']>();
  const alerts = { provide: AlertService, useValue: { answerTo } };

  it.each([
    ['it comes', { success: true }, 4711, []],
    ['the office has just deleted it', { success: true }, 12, ['material_booking_failure_call_notfound']],
    ['the server fails', { success: false }, 4711, ['global_connection_error']],
    ['nobody answers', null, 12, ['global_connection_error']],
  ])('turns to the call that was named, or says why not: %s', async (_, answer, held, told) => {
    let read = (_role?: string) => {};
    answerTo.mockReset().mockReturnValue(new Promise((resolve) => (read = resolve)));
    const trial = new TaskTrial(spinner, alerts)
      .hold('Task', { Nr: held })
      .reach(null, { Type: 'CallCreateOutput', CallId: '4711' });
    const Success = !told.length;
    trial.dataService.loadCallById.mockResolvedValue(answer);
    const run = trial.run(LoadCallByIdService);
    await vi.waitFor(() => expect(answerTo.mock.calls.map(([message]) => message)).toEqual(told));
    if (!Success) expect(trial.output).not.toHaveProperty('Success');
    read();
    await run;
    expect(trial.dataService.loadCallById).toHaveBeenCalledWith(4711);
    expect(trial.output).toEqual({ Type: 'LoadCallByIdOutput', Success });
    expect(activeId(trial, 'Task')).toBe(Success ? 4711 : null);
    expect(dismiss).toHaveBeenCalled();
  });

  // Services and packages are among the records of the day alone.
  describe.each([
    ['comes new', false],
    ['is still here from the last time', true],
  ])('a call that %s', (_call, isHeld) => {
    it.each<[string, Partial<Task>, SyncContext]>([
      ['on a tour of his', { TourNr: 7 }, SyncContext.Default],
      ['carried by a call on one', { CarrierTaskNr: 30 }, SyncContext.Default],
      ['on one made for it', { TourNr: 8, TourEngineerNr: 5, TourDate: new Date() }, SyncContext.Default],
      ['of a colleague', { TourNr: 9, TourEngineerNr: 6, TourDate: new Date() }, SyncContext.CustomerBase],
      [
        'that he has done long ago',
        { TourNr: 2, TourEngineerNr: 5, TourDate: new Date(2020, 1, 3) },
        SyncContext.CustomerBase,
      ],
    ])('goes on among the data that it belongs to: %s', async (_, call, context) => {
      const trial = new TaskTrial(spinner).hold('Engineer', { Nr: 5 }).hold('TourData', { Nr: 7 });
      trial.hold('Task', { Nr: 30, TourNr: 7 });
      if (isHeld) trial.hold('Task', { ...call, Nr: 4711 });
      trial.reach(null, { Type: 'CallCreateOutput', CallId: 4711 }, null);
      trial.dataService.loadCallById.mockImplementation(async (Nr: number) => {
        trial.hold('Task', { ...call, Nr });
        return { success: true };
      });
      await trial.run(LoadCallByIdService);
      expect(activeId(trial, 'Task')).toBe(4711);
      expect(TestBed.inject(SyncContextService).getActiveSyncContext()).toBe(context);
    });
  });

  it('asks the server for nothing when no call was named', async () => {
    const trial = new TaskTrial(spinner).reach();
    await trial.run(LoadCallByIdService);
    expect(trial.output).toEqual({ Type: 'LoadCallByIdOutput', Success: false });
    expect(trial.dataService.loadCallById).not.toHaveBeenCalled();
  });
});
