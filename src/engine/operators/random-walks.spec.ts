import { workingDay } from '../../../server/demo/workflow/working-day';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import { InstanceState, processesIn } from '../../state/oxel/instances';
import { happenings, pickHappening } from './happenings.fixture';
import { randomWorkflow, seededRandom } from './random-workflow.fixture';
import { OxelEngineError } from './run/oxel-engine-error';
import { Technician } from './technician.fixture';

const waitingTypes: readonly string[] = [
  BpmnElementType.UserTask,
  BpmnElementType.ServiceTask,
  BpmnElementType.IntermediateCatchEvent,
  BpmnElementType.EventBasedGateway,
];

const seeds = (count: number) => Array.from({ length: count }, (_, seed) => seed);

describe('the technician is never stranded', () => {
  it.each(seeds(150))('in a drawn workflow (seed %i)', (seed) => {
    const random = seededRandom(seed);
    wander(new Technician(randomWorkflow(random)), random);
  });

  it.each(seeds(20))('in the working day that the development server serves (seed %i)', (seed) => {
    const { rootElements } = workingDay((text) => text, []);
    wander(new Technician(rootElements as unknown as RootElements), seededRandom(seed));
  });
});

function wander(technician: Technician, random: () => number): void {
  technician.records['Task'] = { 1: { Nr: 1, Status: 2 }, 2: { Nr: 2, Status: 4 }, 3: { Nr: 3, Status: 6 } };
  technician.startDay();
  expectSoundState(technician, 'start');
  for (let count = 0; count < 60; count++) {
    const [, name, happen] = pickHappening(happenings, random);
    try {
      happen(technician, random);
    } catch (error) {
      expect(error, name).toBeInstanceOf(OxelEngineError);
      // What the technician has before him can be finished, unless the workflow itself has no way on.
      const isForWork = name === 'finish' && !technician.process!.readOnly;
      if (isForWork) expect(String(error)).toMatch(/runs in a circle|has no step to wait at/);
    }
    expectSoundState(technician, `${count}: ${name}`);
  }
}

function expectSoundState(technician: Technician, after: string): void {
  const { process, activity } = technician;
  expect(process, after).not.toBeNull();
  if (!process!.readOnly) {
    expect(activity, `current activity after ${after}`).not.toBeNull();
    expect(waitingTypes, after).toContain(activity!.$type);
    expect(activity!.state, after).toBe(InstanceState.ACTIVE);
  }
  for (const one of processesIn(technician.state.instances)) {
    const steps = [...one.completedActivityGuids, ...one.pendingActivityGuids];
    expect(new Set(steps).size, after).toBe(steps.length);
    for (const guid of steps) expect(technician.state.instances[guid]?.parentGuid, after).toBe(one.guid);
  }
}
