import { isAttachedProcess } from '../../state/oxel/attached-process';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import { findFlowElement, findRootElement } from '../../state/oxel/definitions/find-definition';
import { findProcess, InstanceState, type ProcessInstance, processesIn } from '../../state/oxel/instances';
import { isParallelProcess, walkUp } from '../../state/oxel/process-chain';
import type { TaskOutput } from '../../state/oxel/task-output';
import { getBoundaryEvents } from '../definitions/flow-graph';
import type { Technician } from './technician.fixture';

/** What can happen to a technician, and how often it does. */
export type Happening = readonly [
  weight: number,
  name: string,
  happen: (technician: Technician, random: () => number) => void,
];

const outputs: readonly (TaskOutput | undefined)[] = [
  undefined,
  { go: true },
  { go: false },
  { TourData: { Nr: 5 } },
  { Id: 'absent' },
];

export const happenings: readonly Happening[] = [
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
  [1, 'side menu', turnToLine],
  [
    1,
    'change of rights',
    (technician, random) => technician.setReadOnly({ 1: random() < 0.5, 2: random() < 0.5 }),
  ],
];

export function pickHappening(from: readonly Happening[], random: () => number): Happening {
  const total = from.reduce((sum, [weight]) => sum + weight, 0);
  let left = random() * total;
  return from.find(([weight]) => (left -= weight) < 0)!;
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
  const gateway = Object.values(technician.state.instances)
    .filter(
      ({ $type, state }) => $type === BpmnElementType.EventBasedGateway && state === InstanceState.ACTIVE,
    )
    .find(({ parentGuid }) => isAttachedProcess(technician.state, parentGuid));
  const process = findProcess(technician.state.instances, gateway?.parentGuid);
  if (!gateway || !process) return;
  const definition = findRootElement(technician.state.definitions.rootElements, process.id);
  const flow = findFlowElement(definition, findFlowElement(definition, gateway.id)?.outgoing?.[0]);
  technician.continue({ guid: process.guid, activityId: flow?.targetRef });
}

/** The side menu leads to the main line of a process or to one beside it. */
function turnToLine(technician: Technician, random: () => number): void {
  const path = walkUp(technician.state.instances, anyAttached(technician, random).guid);
  const parallelProcessesToActivate = path.map(({ guid }, at) => ({
    guid,
    activeParallelProcess: path.slice(at + 1, at + 2).find(isParallelProcess)?.guid ?? '',
    coveredProcesses: [],
  }));
  technician.continue({ guid: path[0].guid, parallelProcessesToActivate });
}

function anyAttached(technician: Technician, random: () => number): ProcessInstance {
  const processes = processesIn(technician.state.instances).filter(({ guid }) =>
    isAttachedProcess(technician.state, guid),
  );
  return processes[Math.floor(random() * processes.length)];
}

/** Any process below the root one, of today or left long ago. */
function anyCalled(technician: Technician, random: () => number): string {
  const processes = processesIn(technician.state.instances).filter(
    ({ $type }) => $type === BpmnElementType.SubProcess,
  );
  return processes[Math.floor(random() * processes.length)]?.guid ?? technician.state.currentProcess ?? '';
}
