import { TestBed } from '@angular/core/testing';
import { provideStates } from '@ngxs/store';
import { addDays, startOfDay } from 'date-fns';
import { processOf, workflowOf } from '../../engine/operators/workflow.fixture';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { NoteLoading } from '../../state/call-process/call-process.actions';
import { CallProcessState } from '../../state/call-process/call-process.state';
import { ApplyWorkerChange, Update } from '../../state/entities/entities.actions';
import { CancelProcess } from '../../state/oxel/oxel-engine.actions';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { VisitsService } from './visits.service';

const workflow = workflowOf(
  processOf(
    'Process_Day',
    { impl: 'root-process' },
    `Start > User_List > CallTask_A:Sub_Call > End
     Cancel_A@CallTask_A > User_List`,
  ),
  processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_Way > User_Door > End'),
);

/** The technician stands at the door of call 17, which is on today's tour 7. Tour 8 is tomorrow's. */
describe('the next visit of a call', () => {
  let trial: TaskTrial;
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  const report = (Status: number) => trial.engine.store.dispatch(new Update('Task', 17, { Status }));
  const leave = () => trial.engine.store.dispatch(new CancelProcess());
  const hear = async (call: object) => {
    await trial.receive({ Task: [{ Nr: 17, TourNr: 7, ...call }] });
    await settle();
  };

  beforeEach(async () => {
    const today = startOfDay(new Date());
    trial = new TaskTrial(provideStates([CallProcessState]))
      .hold('TourData', { Nr: 7, Date: today }, { Nr: 8, Date: addDays(today, 1) })
      .hold('Task', { Nr: 17, TourNr: 7, Status: 2 });
    trial.engine.run(workflow);
    TestBed.inject(VisitsService).init();
    trial.engine.choose(17);
    report(4);
    trial.engine.finish();
  });

  it.each([
    ['the office has set back', [5], { Status: 3 }, 'User_Way'],
    ['the office has set back after it was refused', [5, 8], { Status: 2 }, 'User_Way'],
    ['is still at work', [5], { Status: 5 }, 'User_Door'],
    ['he has postponed', [2], { Status: 3 }, 'User_Door'],
    ['he has postponed, and that is planned for another day', [2], { Status: 3, TourNr: 8 }, 'User_Way'],
    ['he has postponed, taken up and left', [2, 5], { Status: 3 }, 'User_Way'],
  ])('of one that %s', async (_, reported, answer, step) => {
    reported.forEach(report);
    leave();
    await hear(answer);
    trial.engine.choose(17);
    expect(trial.engine.at).toBe(step);
  });

  it('takes nobody out of the call that he has open', async () => {
    await hear({ Status: 3 });
    expect(trial.engine.at).toBe('User_Door');
    leave();
    await settle();
    trial.engine.choose(17);
    expect(trial.engine.at).toBe('User_Way');
  });

  describe('with packages', () => {
    const marks = () => {
      const { pickUpPackageHandlingState, deliveryPackageHandlingState } = trial.record(
        'PurchasePackage',
        1,
      )!;
      return [pickUpPackageHandlingState, deliveryPackageHandlingState];
    };

    beforeEach(() => {
      trial
        .hold(
          'Task',
          { Nr: 17, TourNr: 7, Status: 5, DepotTaskNr: 90 },
          { Nr: 90, DepotStop: true, Status: 6 },
        )
        .hold('Task2Purchase', { NR: 1, TaskNr: 17, PurchaseNr: 1 })
        .hold('PurchasePackage', { NR: 1, PurchaseNr: 1 });
      trial.engine.store.dispatch(new NoteLoading(90, [17]));
      const ticked = { pickUpPackageHandlingState: 1, deliveryPackageHandlingState: 2 };
      TestBed.inject(EntityDataService).draft('PurchasePackage', [1], ticked);
      leave();
    });

    it.each([
      ['has them on the truck, and hands them over anew', { Status: 3, DepotTaskNr: 90 }, [1, 0]],
      ['loads them anew at another depot', { Status: 5, DepotTaskNr: 95 }, [0, 2]],
      ['loads nothing anew that was delivered', { Status: 6, DepotTaskNr: 95 }, [1, 2]],
    ])('%s', async (_, answer, expected) => {
      await hear(answer);
      expect(marks()).toEqual(expected);
    });

    it.each([
      ['loads them anew', { Status: 5, DepotTaskNr: 90 }, [0, 2]],
      ['leaves what was delivered by then', { Status: 6, DepotTaskNr: 90 }, [1, 2]],
    ])('%s where the depot itself is visited again', async (_, call, expected) => {
      await hear(call);
      await trial.receive({ Task: [{ Nr: 90, DepotStop: true, Status: 6 }] });
      await trial.receive({ Task: [{ Nr: 90, DepotStop: true, Status: 2 }] });
      await settle();
      expect(marks()).toEqual(expected);
    });

    it('does all of it anew after the call was taken away for a while', async () => {
      trial.engine.store.dispatch(new ApplyWorkerChange({ Task: { deletedKeys: [17] } }));
      await settle();
      expect(marks()).toEqual([0, 0]);
    });
  });
});
