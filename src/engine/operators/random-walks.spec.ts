import { workingDay } from '../../../server/demo/workflow/working-day';
import { isAttachedProcess } from '../../state/oxel/attached-process';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import { findFlowElement, findRootElement } from '../../state/oxel/definitions/find-definition';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import { InstanceState, isProcessInstance, type ProcessInstance } from '../../state/oxel/instances';
import type { TaskOutput } from '../../state/oxel/task-output';
import { getBoundaryEvents } from '../definitions/flow-graph';
import { randomWorkflow, seededRandom } from './random-workflow.fixture';
import { OxelEngineError } from './run/oxel-engine-error';
import { Technician } from './technician.fixture';

const waitingTypes: readonly string[] = [
  BpmnElementType.UserTask,
  BpmnElementType.ServiceTask,
  BpmnElementType.IntermediateCatchEvent,
  BpmnElementType.EventBasedGateway,
];

const outputs: readonly (TaskOutput | undefined)[] = [
  undefined,
  { go: true },
  { go: false },
  { TourData: { Nr: 5 } },
  { Id: 'absent' },
];

/** What can happen to a technician, each with how often it does. */
const happenings: readonly (readonly [
  number,
  string,
  (technician: Technician, random: () => number) => void,
])[] = [
  [10, 'finish', (technician, random) => technician.finish(outputs[Math.floor(random() * outputs.length)])],
  [2, 'choose', (technician, random) => technician.choose(1 + Math.floor(random() * 3), random() < 0.3)],
  [2, 'cancel', (technician) => technician.cancel()],
  [1, 'roll back', (technician) => technician.rollBack()],
  [1, 'restart', (technician) => technician.restart()],
  [2, 'boundary event', fireBoundaryEvent],
  [1, 'start event', fireStartEvent],
  [1, 'removal', (technician, random) => technician.finishProcess(anyCalled(technician, random), true)],
  [1, 'end of process', (technician, random) => technician.finishProcess(anyCalled(technician, random))],
  [
    1,
    'continue',
    (technician, random) => technician.continue({ guid: anyAttached(technician, random).guid }),
  ],
  [1, 'event after a gateway', fireAfterGateway],
  [
    1,
    'change of rights',
    (technician, random) => technician.setReadOnly({ 1: random() < 0.5, 2: random() < 0.5 }),
  ],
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
    const [, name, happen] = pickHappening(random);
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

function pickHappening(random: () => number) {
  const total = happenings.reduce((sum, [weight]) => sum + weight, 0);
  let left = random() * total;
  return happenings.find(([weight]) => (left -= weight) < 0)!;
}

function expectSoundState(technician: Technician, after: string): void {
  const { process, activity } = technician;
  expect(process, after).not.toBeNull();
  if (!process!.readOnly) {
    expect(activity, `current activity after ${after}`).not.toBeNull();
    expect(waitingTypes, after).toContain(activity!.$type);
    expect(activity!.state, after).toBe(InstanceState.ACTIVE);
  }
  for (const one of Object.values(technician.state.instances).filter(isProcessInstance)) {
    const steps = [...one.completedActivityGuids, ...one.pendingActivityGuids];
    expect(new Set(steps).size, after).toBe(steps.length);
    for (const guid of steps) expect(technician.state.instances[guid]?.parentGuid, after).toBe(one.guid);
  }
}

function fireBoundaryEvent(technician: Technician, random: () => number): void {
  const process = anyAttached(technician, random);
  const definition = findRootElement(technician.state.definitions.rootElements, process.id);
  const current = technician.state.instances[process.currentActivity ?? ''];
  const [event] = getBoundaryEvents(definition?.flowElements ?? {}, current?.id ?? '');
  if (event) technician.continue({ guid: process.guid, activityId: event.id });
}

function fireStartEvent(technician: Technician, random: () => number): void {
  const { id, guid, parallelProcessesMap } = anyAttached(technician, random);
  const definition = findRootElement(technician.state.definitions.rootElements, id);
  const event = Object.values(definition?.flowElements ?? {}).find(
    (element) => element.eventDefinitions && element.$type === BpmnElementType.StartEvent,
  );
  if (event && !parallelProcessesMap[event.id]) {
    technician.start({ id, startEventId: event.id, parentGuid: guid });
  }
}

function fireAfterGateway(technician: Technician): void {
  const gateway = Object.values(technician.state.instances).find(
    ({ $type, state }) => $type === BpmnElementType.EventBasedGateway && state === InstanceState.ACTIVE,
  );
  const process = technician.state.instances[gateway?.parentGuid ?? ''];
  if (!gateway || !process || !isAttachedProcess(technician.state, process.guid)) return;
  const definition = findRootElement(technician.state.definitions.rootElements, process.id);
  const flow = findFlowElement(definition, findFlowElement(definition, gateway.id)?.outgoing?.[0]);
  technician.continue({ guid: process.guid, activityId: flow?.targetRef });
}

function anyAttached(technician: Technician, random: () => number): ProcessInstance {
  const processes = Object.values(technician.state.instances)
    .filter(isProcessInstance)
    .filter(({ guid }) => isAttachedProcess(technician.state, guid));
  return processes[Math.floor(random() * processes.length)];
}

/** Any process below the root one, of today or left long ago. */
function anyCalled(technician: Technician, random: () => number): string {
  const processes = Object.values(technician.state.instances)
    .filter(isProcessInstance)
    .filter(({ $type }) => $type === BpmnElementType.SubProcess);
  return processes[Math.floor(random() * processes.length)]?.guid ?? technician.state.currentProcess ?? '';
}
