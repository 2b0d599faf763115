import { TestBed } from '@angular/core/testing';
import { addMinutes } from 'date-fns';
import type { Subscription } from 'rxjs';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { SetLastStateChangeTimestamp } from '../../../state/app/app.actions';
import { selectActiveId } from '../../../state/entities/entities.selectors';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import type { RootElements } from '../../../state/oxel/definitions/workflow-definitions';
import { CancelProcess, StartProcess } from '../../../state/oxel/oxel-engine.actions';
import { selectOxelState } from '../../../state/oxel/oxel.selectors';
import { SelectTourService } from './select-tour.service';

describe('SelectTourService', () => {
  const tour = { Nr: 7, Date: new Date(), EngineerNr: 1 };
  const activeIds = ({ engine }: TaskTrial) =>
    ['TourData', 'Engineer', 'Driver'].map((name) => engine.store.selectSnapshot(selectActiveId(name)));

  it('turns to the tour and its engineer', async () => {
    const trial = new TaskTrial().hold('TourData', tour).reach();
    await trial.run(SelectTourService);
    expect(activeIds(trial)).toEqual([7, 1, null]);
    expect(trial.output).toEqual({ TourData: tour });
  });

  it('lets a driver who is logged in take the tour over', async () => {
    const trial = new TaskTrial().hold('TourData', tour).hold('Module', { Nr: 1, Name: 'm_ploq' });
    trial.hold('Driver', { NR: 4, Id: 'S17' }, { NR: 5, Id: 'R17' }).reach();
    await trial.run(SelectTourService);
    expect(activeIds(trial)).toEqual([7, 1, 5]);
    expect(trial.record('TourData', 7)?.TourDriverCurrentNr).toBe(5);
    expect(trial.sent).toEqual([]);
  });

  it('goes on without a tour', async () => {
    const trial = new TaskTrial().reach();
    await trial.run(SelectTourService);
    expect([trial.output, trial.isFinished]).toEqual([{ TourData: null }, true]);
  });
});

describe('On another day', () => {
  const dayAt = (date: number, hours = 0) => new Date(2024, 2, date, hours);
  const start = dayAt(4, 14);
  let trial: TaskTrial;
  let following: Subscription | undefined;

  /** Some report the begin of work before the process of the tour opens, others never. */
  const workflow = (wayToTour: string) => {
    const way = `Start > User_Hello > Service_Choice > ${wayToTour} > End
                 Start_Message > User_Urgent > End_Urgent`;
    const day = processOf('Process_Day', { impl: 'root-process' }, way);
    const Service_Choice = { ...day.flowElements!['Service_Choice'], impl: 'select-tour' };
    const tour = `
      Start > User_List > Gate
      Gate > CallTask_A:Sub_Call > User_List if Type
      Gate > End else
      Cancel_A@CallTask_A > User_List`;
    return workflowOf(
      { ...day, flowElements: { ...day.flowElements, Service_Choice } },
      processOf('Sub_Tour', { impl: 'tour-process' }, tour),
      processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_Work > End'),
    );
  };
  const beginFirst = workflow('User_Begin > Call_Tour:Sub_Tour');
  const listFirst = workflow('Call_Tour:Sub_Tour');

  async function choose(rootElements: RootElements): Promise<void> {
    trial.engine.run(rootElements);
    following = TestBed.inject(SelectTourService).init();
    vi.setSystemTime(addMinutes(start, 1));
    trial.engine.finish();
    const { guid, parentGuid } = trial.engine.store.selectSnapshot(selectCurrentActivity())!;
    await TestBed.inject(SelectTourService).run(guid, parentGuid);
  }

  async function wakeUp(time: Date): Promise<void> {
    vi.setSystemTime(time);
    document.dispatchEvent(new Event('visibilitychange'));
    await new Promise((resolve) => setTimeout(resolve));
  }

  function report(): void {
    trial.engine.store.dispatch(new SetLastStateChangeTimestamp(new Date().toISOString()));
  }

  beforeEach(() => {
    vi.useFakeTimers({ now: start, toFake: ['Date'] });
    trial = new TaskTrial().hold('TourData', { Nr: 7, Date: dayAt(4) }, { Nr: 8, Date: dayAt(5) });
    trial.hold('Task', { Nr: 17, TourNr: 7, Status: 2 }, { Nr: 18, TourNr: 7, Status: 6 });
    // Of the tour before.
    report();
  });

  afterEach(() => {
    following?.unsubscribe();
    vi.useRealTimers();
  });

  it.each<[string, RootElements, () => void, string]>([
    ['is left before its process opens', beginFirst, () => undefined, 'User_Hello'],
    ['is left at its list', listFirst, () => undefined, 'User_Hello'],
    ['stays behind its first screen', beginFirst, () => trial.engine.finish(), 'User_List'],
    ['stays once anything was reported, be it a stand-by', listFirst, report, 'User_List'],
    [
      'stays when a call was opened and closed again',
      listFirst,
      () => {
        trial.engine.choose(17);
        trial.engine.store.dispatch(new CancelProcess());
      },
      'User_List',
    ],
  ])('a tour %s', async (_, rootElements, work, at) => {
    await choose(rootElements);
    work();
    await wakeUp(dayAt(5, 7));
    expect(trial.engine.at).toBe(at);
  });

  it('a tour is left where an earlier version has stored a step without a name', async () => {
    await choose(listFirst);
    const { store } = trial.engine;
    const { instances } = store.selectSnapshot(selectOxelState);
    const unnamed = { guid: 'unnamed', $type: 'bpmn:CallActivity', impl: null };
    const { oxel, ...others } = store.snapshot();
    store.reset({ ...others, oxel: { ...oxel, instances: { ...instances, unnamed } } });
    await wakeUp(dayAt(5, 7));
    expect(trial.engine.at).toBe('User_Hello');
  });

  it('a tour is left beneath an urgent call, which stays', async () => {
    await choose(listFirst);
    const parentGuid = trial.engine.store.selectSnapshot(selectOxelState).currentProcess;
    const urgent = { id: 'Process_Day', startEventId: 'Start_Message', parentGuid };
    trial.engine.store.dispatch(new StartProcess(urgent));
    await wakeUp(dayAt(5, 7));
    expect(trial.engine.at).toBe('User_Urgent');
    trial.engine.finish();
    expect(trial.engine.at).toBe('User_Hello');
  });

  it.each([
    ['that was put off is left, though there is no other', 6, 'User_Hello'],
    ['of an earlier day waits for the next one', 3, 'User_Begin'],
  ])('a tour %s', async (_, date, at) => {
    await choose(beginFirst);
    trial.hold('TourData', { Nr: 7, Date: dayAt(date) });
    await wakeUp(dayAt(4, 15));
    expect(trial.engine.at).toBe(at);
  });
});
