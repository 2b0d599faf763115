import example from '../../../server/demo/workflow/example.json';
import type { EntityId } from '../../core/entities/entity-slice';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import { InstanceState } from '../../state/oxel/instances';
import type { TaskOutput } from '../../state/oxel/task-output';
import { Technician } from './technician.fixture';

/** Where the technician stands, and what finishes the step; without it the step is finished with nothing. */
type Row = readonly [at: string, output?: TaskOutput, activeId?: EntityId];

const done: TaskOutput = { Type: 'UserTaskOutput' };
const callChosen: TaskOutput = { Type: 'CallListOutput', readonly: false };

function replay(technician: Technician, rows: readonly Row[]): void {
  for (const [at, output, activeId] of rows) {
    expect(technician.at).toBe(at);
    if (activeId && output?.Type === callChosen.Type) technician.turnTo('Task', activeId);
    technician.finish(output, activeId);
  }
}

function technicianInExample(): Technician {
  const technician = new Technician(example.rootElements as unknown as RootElements);
  technician.records['Task'] = {
    17: { Nr: 17, Status: 3 },
    18: { Nr: 18, Status: 5 },
    19: { Nr: 19, Status: 6 },
  };
  return technician.startDay();
}

const toCallList: readonly Row[] = [['Task_SelectTour', { TourData: { Nr: 5 } }, 5]];

describe('the example workflow', () => {
  it('leads through a call and back to the list', () => {
    const technician = technicianInExample();
    replay(technician, [
      ...toCallList,
      ['Task_List', callChosen, 17],
      ['Task_Approach'],
      ['Task_Drive', done],
      ['Task_Arrival'],
    ]);
    const rounds = [0, 1, 2].map(() => {
      const { loopCounter } = technician.process!;
      replay(technician, [['Task_Check', done]]);
      return loopCounter;
    });
    expect(rounds).toEqual([0, 1, 2]);
    replay(technician, [['Task_Summary', done], ['Task_Done']]);
    expect(technician.at).toBe('Task_List');
    expect(technician.call).toBe(17);
  });

  it('starts the next day when the tour is finished', () => {
    const technician = technicianInExample();
    replay(technician, [
      ...toCallList,
      ['Task_List', { Type: 'UserTaskOutput', Id: 'endOfWork' }],
      ['Task_WorkEnd'],
    ]);
    expect(technician.at).toBe('Task_SelectTour');
    expect(Object.keys(technician.state.instances).length).toBeLessThan(6);
  });

  it('asks again when there is no tour', () => {
    const technician = technicianInExample();
    replay(technician, [
      ['Task_SelectTour', {}],
      ['Task_NoTour', done],
    ]);
    expect(technician.at).toBe('Task_SelectTour');
  });

  it('goes on behind the step that reported the state of a call under way', () => {
    const technician = technicianInExample();
    replay(technician, [...toCallList, ['Task_List', callChosen, 18]]);
    expect(technician.at).toBe('Task_Check');
    const [call] = technician.processes('_SubProcess_Call');
    const completed = call.completedActivityGuids.map((guid) => technician.state.instances[guid]);
    expect(completed.map(({ id }) => id)).toEqual(['Task_Approach', 'Task_Drive', 'Task_Arrival']);
    expect(completed.every(({ state }) => state === InstanceState.COMPLETED)).toBe(true);
  });

  it('shows a call that is done without letting anything change', () => {
    const technician = technicianInExample();
    replay(technician, [...toCallList, ['Task_List', { ...callChosen, readonly: true }, 19]]);
    expect(technician.process).toMatchObject({
      impl: 'call-process',
      readOnly: true,
      state: InstanceState.COMPLETED,
    });
    technician.cancel();
    expect(technician.at).toBe('Task_List');
  });

  it('reminds once when its time was over while the application was closed', () => {
    const technician = technicianInExample();
    replay(technician, [...toCallList, ['Task_List', callChosen, 17], ['Task_Approach']]);
    const call = technician.restart().process!;
    technician.continue({ guid: call.guid, activityId: 'Timer_Drive' });
    replay(technician, [['Task_Remind']]);
    expect(technician.at).toBe('Task_Drive');
    expect(technician.activity?.startTimestamp).toBeInstanceOf(Date);
  });
});
