import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import { isEventSubProcess, isUserActivity } from '../../../state/oxel/definitions/element-kinds';
import { findFlowElement } from '../../../state/oxel/definitions/find-definition';
import type { ProcessDefinition } from '../../../state/oxel/definitions/workflow-definitions';
import { type ActivityInstance, InstanceState, type ProcessInstance } from '../../../state/oxel/instances';
import type { StartProcessContext } from '../../../state/oxel/oxel-engine.actions';
import { hasDefinitionType, type StartElement } from '../../definitions/events';
import { buildActivityPath } from '../../paths/build-activity-path';
import { findPath } from '../../paths/find-path';
import { isChosenFromList } from '../records/chosen-records';
import { getOffsetElement, type ProcessIdentity } from '../records/process-records';
import { putInstances } from '../run/change-instances';
import type { EngineRun } from '../run/engine-run';

/** Lays a process out: its record and all its steps. A call under way goes on behind the steps it has done. */
export function createInstancesOperator(
  run: EngineRun,
  identity: ProcessIdentity,
  ctx: StartProcessContext,
  definition: ProcessDefinition,
  start: StartElement,
): EngineRun {
  const reportingId = hasDefinitionType(start) ? null : getOffsetElement(run, definition, identity.entityId);
  const steps = layOut(run, { ...definition, ...identity }, start.id, reportingId);
  const process: ProcessInstance = {
    ...identity,
    ...whatItIs(definition, start),
    ...howFarItIs(steps, reportingId !== null && steps.pending.length === 0, ctx, run.now),
    triggerEventId: start.id,
    parentGuid: ctx.parentGuid ?? '',
    cancelable: ctx.cancelable,
    isListed: isChosenFromList(run, ctx.parentGuid),
    lastTaskOutput: ctx.lastTaskOutput,
    chosen: [],
    currentActivity: null,
    activeParallelProcess: '',
    parallelProcessesMap: {},
    multiInstanceExecutions: {},
    startTimestamp: run.now,
  };
  return putInstances(run, process, ...steps.completed, ...steps.pending);
}

interface LaidOutSteps {
  readonly completed: readonly ActivityInstance[];
  readonly pending: readonly ActivityInstance[];
}

function layOut(
  { state }: EngineRun,
  process: ProcessDefinition & ProcessIdentity,
  startId: string,
  reportingId: string | null,
): LaidOutSteps {
  const pathFrom = (id: string, stopId?: string) =>
    buildActivityPath(state.definitions.rootElements, process, id, stopId);
  if (reportingId === null) return { completed: [], pending: pathFrom(startId) };
  const [reporting, ...pending] = pathFrom(reportingId);
  // Where only an event opens the way there, nothing tells which steps of the usual one it has left out.
  const completed = findPath(process.flowElements ?? {}, startId, reportingId)
    ? [...pathFrom(startId, reportingId), reporting]
    : pathFrom(startId).filter(({ id }) => !pending.some((step) => step.id === id));
  return { completed: completed.map((step) => ({ ...step, state: InstanceState.COMPLETED })), pending };
}

function whatItIs(definition: ProcessDefinition, start: StartElement) {
  const { id, impl = '', $type } = definition;
  if (isEventSubProcess(definition) && findFlowElement(definition, start.id)) {
    return { id, $type: BpmnElementType.EventSubProcess, impl: 'container-process' };
  }
  return hasDefinitionType(start)
    ? { id, $type: BpmnElementType.ParallelProcess, impl: 'container-process' }
    : { id, $type, impl };
}

function howFarItIs(steps: LaidOutSteps, isDone: boolean, ctx: StartProcessContext, now: Date) {
  return {
    completedActivityGuids: steps.completed.map(({ guid }) => guid),
    pendingActivityGuids: steps.pending.map(({ guid }) => guid),
    ...(isDone
      ? {
          state: InstanceState.COMPLETED,
          endTimestamp: now,
          readOnly: true,
          currentIndex: steps.completed.filter(isUserActivity).length - 1,
        }
      : {
          state: InstanceState.ACTIVE,
          readOnly: ctx.readOnly ?? false,
          currentIndex: 0,
          ...(!ctx.readOnly && { workTimestamp: now }),
        }),
  };
}
