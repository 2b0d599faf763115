import { TestBed } from '@angular/core/testing';
import { CreateOrReplace, SetActive } from '../../state/entities/entities.actions';
import type { ProcessDefinition } from '../../state/oxel/definitions/workflow-definitions';
import { CancelProcess, ContinueProcess, StartProcess } from '../../state/oxel/oxel-engine.actions';
import { selectCurrentProcess, selectTopProcessGuid } from '../../state/oxel/oxel.selectors';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { RunningEngine } from '../running-engine.fixture';

const tour = processOf(
  'Sub_Tour',
  { impl: 'tour-process' },
  'Start > User_List > CallTask:Sub_Call > User_After > End\nCancel@CallTask > User_List',
);
const earlier = processOf('Sub_Earlier', { impl: 'tour-process' }, 'Start > User_Details > End');
const call = processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_Devices > User_Work > End');
const beside = `
  Start_Signal > User_Tours > Call_Earlier:Sub_Earlier > End
  Start_SignalCalls > User_Calls > User_Look > End
  Start_SignalBreak > User_Break > End
`;

describe('what a step works on', () => {
  let engine: RunningEngine;
  let day: string;

  const work = (lines: string, ...called: ProcessDefinition[]) => {
    localStorage.clear();
    engine = new RunningEngine();
    engine.store.dispatch([
      new CreateOrReplace('TourData', [{ Nr: 6 }, { Nr: 7 }, { Nr: 8 }]),
      new CreateOrReplace('Task', [
        { Nr: 17, TourNr: 7, ObjectNr: 50, CustomerNr: 4 },
        { Nr: 18, TourNr: 7 },
        { Nr: 19, TourNr: 8 },
      ]),
      new CreateOrReplace('Object', [{ Nr: 42 }, { Nr: 50 }]),
      new CreateOrReplace('Customer', [{ Nr: 3 }, { Nr: 4 }]),
    ]);
    engine.run(workflowOf(processOf('Day', { impl: 'root-process' }, lines), ...called));
    day = engine.store.selectSnapshot(selectTopProcessGuid)!;
  };
  const choose = (entityName: string, id: number) => engine.store.dispatch(new SetActive(entityName, id));
  const open = (startEventId: string) =>
    engine.store.dispatch(new StartProcess({ id: 'Day', startEventId, parentGuid: day }));
  const goBack = () =>
    engine.store.dispatch(
      new ContinueProcess({
        guid: day,
        parallelProcessesToActivate: [{ guid: day, activeParallelProcess: '' }],
      }),
    );
  const on = (entityName: string) => {
    const parentGuid = engine.store.selectSnapshot(selectCurrentProcess())!.guid;
    return TestBed.inject(EntityDataService).getActiveId({ parentGuid }, entityName);
  };

  it.each([
    ['in the process of a tour', 'Start > User_Choice > Call_Tour:Sub_Tour > End', 'User_List'],
    ['where no process stands for one', 'Start > User_Choice > User_Day > End', 'User_Day'],
  ])('is his own tour, whichever he has looked at, %s', (_, lines, at) => {
    work(`${lines}${beside}`, tour, earlier, call);
    choose('TourData', 7);
    engine.finish();
    open('Start_Signal');
    choose('TourData', 6);
    engine.finish();
    expect([engine.at, on('TourData')]).toEqual(['User_Details', 6]);
    open('Start_SignalBreak');
    expect([engine.at, on('TourData')]).toEqual(['User_Break', 7]);
    goBack();
    expect([engine.at, on('TourData')]).toEqual([at, 7]);
    open('Start_Signal');
    expect([engine.at, on('TourData')]).toEqual(['User_Details', 6]);
  });

  it('is the call that was chosen there, also behind a look at others and a call of another day', () => {
    work(`Start > User_List > User_Drive > User_Work > End${beside}`, earlier);
    choose('Task', 18);
    engine.finish();
    open('Start_SignalCalls');
    expect(on('Task')).toBe(18);
    choose('Task', 19);
    expect(on('Task')).toBe(19);
    goBack();
    expect([engine.at, on('Task')]).toEqual(['User_Drive', 18]);
  });

  it('is a device only as long as the call lasts in which he has looked at it', () => {
    work('Start > User_Choice > Call_Tour:Sub_Tour > End', tour, call);
    engine.finish();
    engine.choose(18);
    choose('Object', 42);
    engine.finish();
    expect([engine.at, on('Object'), on('Task')]).toEqual(['User_Work', 42, 18]);
    engine.store.dispatch(new CancelProcess());
    expect([engine.at, on('Object'), on('Task')]).toEqual(['User_List', null, 18]);
    engine.choose(17);
    expect([on('Object'), on('Customer')]).toEqual([50, 4]);
  });

  it('is the last call behind it and behind its tour, until another one is chosen', () => {
    const twice = 'Start > User_List > CallTask:Sub_Call > User_After > Call_Next:Sub_Call > End';
    const tours = processOf('Sub_Tour', { impl: 'tour-process' }, twice);
    work('Start > User_Choice > Call_Tour:Sub_Tour > User_Evening > End', tours, call);
    choose('TourData', 7);
    engine.finish();
    expect(on('Task')).toBe(17);
    engine.choose(18);
    engine.finish();
    engine.finish();
    expect([engine.at, on('Task')]).toEqual(['User_After', 18]);
    engine.finish({});
    expect([engine.at, on('Task')]).toEqual(['User_Devices', null]);
    engine.finish();
    engine.finish();
    expect([engine.at, on('Task')]).toEqual(['User_Evening', 18]);
    choose('TourData', 8);
    expect(on('Task')).toBe(19);
  });

  it('is still the call behind one that was only chosen in it, and an offer only in the pool', () => {
    const offers = processOf(
      'Sub_Pool',
      { impl: 'call-pool-process' },
      'Start > User_Offers > User_Ask > End',
    );
    const asking = processOf(
      'Sub_Asking',
      { impl: 'call-process' },
      'Start > User_Work > Call_Pool:Sub_Pool > User_Left > End',
    );
    work('Start > User_List > CallTask:Sub_Asking > User_After > End', asking, offers);
    engine.choose(18);
    engine.finish();
    choose('Task', 17);
    engine.finish();
    expect([engine.at, on('Task'), on('Customer')]).toEqual(['User_Ask', 17, 4]);
    engine.finish();
    expect([engine.at, on('Task'), on('Customer')]).toEqual(['User_Left', 18, null]);
    engine.finish();
    expect([engine.at, on('Task'), on('Customer')]).toEqual(['User_After', 18, null]);
  });

  it('is in each round the device that was chosen in it, and behind them the last one', () => {
    const rounds = processOf(
      'Sub_Rounds',
      { impl: 'call-process' },
      'Start > Call_Device:Sub_Device > User_After > End',
    );
    const device = processOf(
      'Sub_Device',
      {
        impl: 'container-process',
        configs: { mainEntity: 'Object' },
        loopCharacteristics: { loopCardinality: { body: '3' } },
      },
      'Start > User_Devices > User_Check > End',
    );
    work('Start > User_List > CallTask:Sub_Rounds > End', rounds, device);
    engine.choose(18);
    for (const nr of [42, 50, 42]) {
      choose('Object', nr);
      engine.finish();
      expect([engine.at, on('Object'), on('Task')]).toEqual(['User_Check', nr, 18]);
      engine.finish();
    }
    expect([engine.at, on('Object')]).toEqual(['User_After', 42]);
  });

  it('is no customer where the call has none', () => {
    work('Start > User_Choice > Call_Tour:Sub_Tour > End', tour, call);
    engine.finish();
    engine.choose(18);
    expect(on('Customer')).toBeNull();
  });

  it.each(['Start_Signal', 'Start_Timer'])(
    'is beside several calls the one under way, behind %s',
    (event) => {
      const lines = `
      Start > User_List > CallTask:Sub_Call > End
      Cancel@CallTask > User_List
      ${event} > User_Beside > CallTask_Beside:Sub_Call > End
    `;
      work(lines, call);
      for (const left of [17, 18]) {
        engine.choose(left);
        engine.store.dispatch(new CancelProcess());
      }
      engine.choose(17);
      open(event);
      expect([engine.at, on('Task')]).toEqual(['User_Beside', 17]);
      engine.choose(18);
      expect([engine.at, on('Task')]).toEqual(['User_Devices', 18]);
      goBack();
      expect([engine.at, on('Task')]).toEqual(['User_Devices', 17]);
    },
  );
});
