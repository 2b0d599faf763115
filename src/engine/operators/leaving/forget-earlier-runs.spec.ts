import { workingDay } from '../../../../server/demo/workflow/working-day';
import type { EntityId } from '../../../core/entities/entity-slice';
import { findActivities } from '../../../state/oxel/current-process';
import { isUserActivity } from '../../../state/oxel/definitions/element-kinds';
import type { RootElements } from '../../../state/oxel/definitions/workflow-definitions';
import {
  findProcess,
  type Instances,
  InstanceState,
  type ProcessInstance,
  processesIn,
} from '../../../state/oxel/instances';
import { walkUp } from '../../../state/oxel/process-chain';
import type { TaskOutput } from '../../../state/oxel/task-output';
import { findWaitingEvents } from '../../events/waiting-events';
import { type Happening, happenings, pickHappening } from '../happenings.fixture';
import { randomWorkflow, seededRandom } from '../random-workflow.fixture';
import { Technician } from '../technician.fixture';
import { processOf, workflowOf } from '../workflow.fixture';

/** As the application was before it forgot anything. */
class Elephant extends Technician {
  override finish(output?: TaskOutput, activeId?: EntityId): this {
    return this.take({ do: 'finish activity', guid: this.activity?.guid ?? '', output, activeId });
  }
}

const endlessDay = workflowOf(
  processOf(
    'Day',
    { impl: 'root-process' },
    `Start > User_List > CallTask:Sub_Call > Gate > End if over
     Gate > User_List else
     Start_Signal > User_Beside > End`,
  ),
  processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_A > Call:Sub_Check > User_B > End'),
  processOf(
    'Sub_Check',
    { loopCharacteristics: { loopCardinality: { body: '3' } } },
    'Start > User_Check > End',
  ),
);

/** One call after the other, each with a look at something else; the server takes back those of earlier days. */
function workOn(technician: Technician, calls: number): Technician {
  for (let call = 1; call <= calls; call++) {
    technician.choose(call).finish();
    technician.start({
      id: 'Day',
      startEventId: 'Start_Signal',
      parentGuid: technician.state.currentProcess,
    });
    while (technician.at !== 'User_List') technician.finish();
    removeCall(technician, call - 5);
  }
  return technician;
}

function removeCall(technician: Technician, call: number): void {
  const processes = processesIn(technician.state.instances);
  const gone = processes.filter(
    ({ impl, entityId, state }) =>
      impl === 'call-process' && entityId === call && state !== InstanceState.REMOVED,
  );
  for (const { guid } of gone) technician.finishProcess(guid, true);
}

describe('a day that never ends', () => {
  const countInstances = ({ state }: Technician) => Object.keys(state.instances).length;
  const afterTenCalls = () => workOn(new Technician(endlessDay).startDay(), 10).choose(11);

  it('keeps no more than the calls that are on the phone', () => {
    const technician = workOn(new Technician(endlessDay).startDay(), 60);
    expect(countInstances(technician.choose(61))).toBe(countInstances(afterTenCalls()));
  });

  it('is rid with the next step of all that was kept before', () => {
    const technician = new Technician(endlessDay);
    technician.state = workOn(new Elephant(endlessDay).startDay(), 60).state;
    expect(countInstances(technician.restart().choose(61))).toBe(countInstances(afterTenCalls()));
  });

  it('keeps one round of a line beside a call that looks again every minute', () => {
    const lines = `Start > User_A > User_B > End
                   Start_Signal > Catch > Gate > End if over
                   Gate > Catch else`;
    const day = processOf('Day', { impl: 'root-process' }, 'Start > CallTask:Sub_Call > End');
    const call = processOf('Sub_Call', { impl: 'call-process' }, lines);
    const [few, many] = [5, 50].map((rounds) => {
      const technician = new Technician(workflowOf(day, call)).startDay();
      const { guid: parentGuid } = technician.process!;
      technician.start({ id: 'Sub_Call', startEventId: 'Start_Signal', parentGuid });
      const [line] = technician.processes('Sub_Call').slice(-1);
      for (let round = 0; round < rounds; round++) {
        const guid = findProcess(technician.state.instances, line.guid)!.currentActivity!;
        technician.take({ do: 'finish activity', guid });
      }
      return countInstances(technician.finish());
    });
    expect(many).toBe(few);
  });
});

it('remembers where calls were left open, and of those only looked at the latest', () => {
  const pool = processOf(
    'Sub_Pool',
    { impl: 'call-pool-process' },
    'Start > User_Pool > CallTask:Sub_Call > End\nCancel@CallTask > End',
  );
  const day = processOf(
    'Day',
    { impl: 'root-process' },
    'Start > User_Desk > Call:Sub_Pool > Gate > End if over\nGate > User_Desk else',
  );
  const offer = processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_A > User_B > End');
  const technician = new Technician(workflowOf(day, pool, offer)).startDay();
  const open = (call: number, readonly = false) =>
    technician.finish({ Type: 'UserTaskOutput' }).choose(call, readonly);
  open(1).cancel();
  open(2).finish().cancel();
  open(3, true).cancel();
  open(4).cancel();
  technician.finish({ Type: 'UserTaskOutput' }).finish();
  const ways = technician
    .processes('Sub_Call')
    .filter(({ entityId }) => entityId)
    .map(({ guid, entityId }) => [
      entityId,
      ...walkUp(technician.state.instances, guid).map(({ impl }) => impl),
    ]);
  const inPool = ['root-process', 'call-pool-process', 'call-process'];
  expect(ways).toEqual([2, 4].map((call) => [call, ...inPool]));
});

describe('whoever forgets earlier runs sees and does the same as whoever keeps them', () => {
  const seeds = (count: number) => Array.from({ length: count }, (_, seed) => seed);

  it.each(seeds(60))('in a drawn workflow (seed %i)', (seed) => {
    wander(randomWorkflow(seededRandom(seed)), seed);
  });

  it.each(seeds(20))('in the working day that the development server serves (seed %i)', (seed) => {
    wander(workingDay((text) => text, []).rootElements as unknown as RootElements, seed);
  });
});

/** Ends only what both can know of. A way back is taken from the step after a screen, never twice in a row. */
const happeningsForBoth: readonly Happening[] = [
  ...happenings.filter(([, name]) => !['removal', 'end of process', 'roll back'].includes(name)),
  [1, 'removal', (technician, random) => removeCall(technician, 1 + Math.floor(random() * 3))],
  [1, 'roll back', (technician) => technician.rollBack().finish()],
];

function wander(workflow: RootElements, seed: number): void {
  const both = [new Technician(workflow), new Elephant(workflow)].map((technician) => ({
    technician: technician.startDay(),
    random: seededRandom(seed),
  }));
  for (const { technician } of both) {
    technician.records['Task'] = {
      1: { Nr: 1, Status: 2 },
      2: { Nr: 2, Status: 4 },
      3: { Nr: 3, Status: 6 },
    };
  }
  for (let count = 0; count < 100; count++) {
    const [forgetful, elephant] = both.map(({ technician, random }) => {
      const [, name, happen] = pickHappening(happeningsForBoth, random);
      return {
        after: `${count}: ${name}`,
        error: errorOf(() => happen(technician, random)),
        ...sightOf(technician),
      };
    });
    expect(forgetful).toEqual(elephant);
  }
}

function errorOf(happen: () => void): string {
  try {
    happen();
    return '';
  } catch (error) {
    return String(error);
  }
}

function sightOf({ state, process, at }: Technician) {
  return {
    at,
    readOnly: process?.readOnly,
    record: process?.entityId,
    round: process?.loopCounter,
    steps: process && shownSteps(state.instances, process),
    events: findWaitingEvents(state).map(({ element }) => element.id),
  };
}

/** A call shows all its steps, and each what it has called; other processes show the last one begun. */
function shownSteps(instances: Instances, process: ProcessInstance): unknown[] {
  const { impl, completedActivityGuids, currentActivity, pendingActivityGuids } = process;
  const begun = findActivities(instances, [...completedActivityGuids, currentActivity ?? '']).filter(
    isUserActivity,
  );
  const shown =
    impl === 'call-process'
      ? [...begun, ...findActivities(instances, pendingActivityGuids).filter(isUserActivity)]
      : begun.slice(-1);
  return shown.map(({ id, state, calledInstance }) => {
    const called = findProcess(instances, calledInstance);
    return [id, state, called && shownSteps(instances, called)];
  });
}
