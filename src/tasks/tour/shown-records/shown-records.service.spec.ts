import { TestBed } from '@angular/core/testing';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { RunningEngine } from '../../../engine/running-engine.fixture';
import { CreateOrReplace, SetActive } from '../../../state/entities/entities.actions';
import { selectActiveId } from '../../../state/entities/entities.selectors';
import { CancelProcess, ContinueProcess, StartProcess } from '../../../state/oxel/oxel-engine.actions';
import { selectCurrentProcess, selectTopProcessGuid } from '../../../state/oxel/oxel.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { ShownRecordsService } from './shown-records.service';

const day = processOf(
  'Process_Day',
  { impl: 'root-process' },
  `
  Start > Call_Tour:Sub_Tour > End
  Start_SignalTours > User_Tours > Call_Earlier:Sub_Earlier > End
  Start_SignalBreak > User_Break > End
  `,
);
const tour = processOf('Sub_Tour', { impl: 'tour-process' }, 'Start > User_List > End');
const earlier = processOf('Sub_Earlier', { impl: 'tour-process' }, 'Start > User_Details > End');

describe('the tour that reports belong to', () => {
  let engine: RunningEngine;
  let root: string;
  const where = async () => {
    await Promise.resolve();
    return [engine.at, engine.store.selectSnapshot(selectActiveId('TourData'))];
  };
  const open = (startEventId: string) =>
    engine.store.dispatch(new StartProcess({ id: day.id, startEventId, parentGuid: root }));
  const goBack = () =>
    engine.store.dispatch(
      new ContinueProcess({
        guid: root,
        parallelProcessesToActivate: [{ guid: root, activeParallelProcess: '' }],
      }),
    );

  beforeEach(async () => {
    localStorage.clear();
    engine = new RunningEngine();
    engine.store.dispatch([
      new CreateOrReplace('TourData', [{ Nr: 6 }, { Nr: 7 }]),
      new SetActive('TourData', 7),
    ]);
    engine.run(workflowOf(day, tour, earlier));
    root = engine.store.selectSnapshot(selectTopProcessGuid)!;
    TestBed.inject(ShownRecordsService).init();

    open('Start_SignalTours');
    engine.store.dispatch(new SetActive('TourData', 6));
    engine.finish();
    expect(await where()).toEqual(['User_Details', 6]);
  });

  it('is the technician’s own again when he has looked at an earlier one', async () => {
    engine.finish();
    expect(await where()).toEqual(['User_List', 7]);
  });

  it('is his own wherever else he goes while the earlier one stays open', async () => {
    goBack();
    expect(await where()).toEqual(['User_List', 7]);
    open('Start_SignalTours');
    expect(await where()).toEqual(['User_Details', 6]);
    open('Start_SignalBreak');
    expect(await where()).toEqual(['User_Break', 7]);
  });
});

describe('the call that a line beside several works on', () => {
  const calls = `
    Start > User_List > CallTask:Sub_Call > End
    Cancel@CallTask > User_List
    Start_Signal > User_Beside > CallTask_Beside:Sub_Call > End
  `;
  const call = processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_Work > End');

  it.each([
    ['day', [processOf('Day', { impl: 'root-process' }, calls)]],
    [
      'tour',
      [
        processOf('Day', { impl: 'root-process' }, 'Start > Call_Tour:Sub_Tour > End'),
        processOf('Sub_Tour', { impl: 'tour-process' }, calls),
      ],
    ],
  ])('is the one under way in the %s, not the one opened last', async (_, processes) => {
    localStorage.clear();
    const engine = new RunningEngine();
    engine.store.dispatch(new CreateOrReplace('Task', [{ Nr: 17 }, { Nr: 18 }]));
    engine.run(workflowOf(...processes, call));
    TestBed.inject(ShownRecordsService).init();
    const { guid, id } = engine.store.selectSnapshot(selectCurrentProcess())!;
    const where = async () => {
      await Promise.resolve();
      const parentGuid = engine.store.selectSnapshot(selectCurrentProcess())!.guid;
      const found = TestBed.inject(EntityDataService).getActive({ parentGuid }, 'Task');
      return [engine.at, engine.store.selectSnapshot(selectActiveId('Task')), found?.Nr];
    };

    for (const left of [17, 18]) {
      engine.choose(left);
      engine.store.dispatch(new CancelProcess());
    }
    engine.choose(17);
    engine.store.dispatch(new StartProcess({ id, startEventId: 'Start_Signal', parentGuid: guid }));
    expect(await where()).toEqual(['User_Beside', 17, 17]);

    engine.choose(18);
    expect(await where()).toEqual(['User_Work', 18, 18]);
    engine.store.dispatch(new ContinueProcess({ guid }));
    expect(await where()).toEqual(['User_Work', 17, 17]);
  });
});
