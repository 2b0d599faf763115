import type { EntityId } from '../../../core/entities/entity-slice';
import {
  findFlowElement,
  findRootElement,
  findRootProcess,
} from '../../../state/oxel/definitions/find-definition';
import { getMainEntity } from '../../../state/oxel/definitions/main-entity';
import type { ProcessDefinition } from '../../../state/oxel/definitions/workflow-definitions';
import {
  begunCalls,
  findParentInstance,
  findProcess,
  InstanceState,
  isLiveInstance,
  type ProcessInstance,
} from '../../../state/oxel/instances';
import type { StartProcessContext } from '../../../state/oxel/oxel-engine.actions';
import { guidsUnder, walkDown, walkUp } from '../../../state/oxel/process-chain';
import type { TaskOutput } from '../../../state/oxel/task-output';
import {
  hasDefinitionType,
  isMessageStartEvent,
  type StartElement,
  toStartElement,
} from '../../definitions/events';
import { findStartEvent, hasLoopCharacteristics } from '../../definitions/flow-graph';
import { isChosenFromList } from '../records/chosen-records';
import { findOpenCalls, getGuidAndEntityIdForImpl, mainEntityOf } from '../records/process-records';
import { deleteInstances, patchInstances } from '../run/change-instances';
import { type EngineRun, type StepOf, andThen } from '../run/engine-run';
import { OxelEngineError, OxelEngineErrorText } from '../run/oxel-engine-error';
import { createInstancesOperator } from './create-instances';
import { leadBack } from './lead-back';
import { asItWas } from './lines-at-page';
import { loopCounterOperator } from './loop-counter';
import { setActiveOperator } from './set-active';

export function startRootProcessOperator(run: EngineRun): EngineRun {
  const root = findRootProcess(run.state.definitions.rootElements);
  if (!root) throw new OxelEngineError(OxelEngineErrorText.StartRootProcess_ProcessNotDefined);
  if (run.state.currentProcess) {
    throw new OxelEngineError(OxelEngineErrorText.StartRootProcess_ProcessAlreadyActive);
  }
  return andThen(run, { do: 'start process', ctx: { id: root.id } });
}

/** Starts a process, or goes on with the one that was there before for the same record. */
export function startProcessOperator(run: EngineRun, step: StepOf<'start process'>): EngineRun {
  const { ctx, entityId } = step;
  const definition = findRootElement(run.state.definitions.rootElements, ctx.id);
  if (!definition?.flowElements) {
    const reason = `there is no process "${ctx.id ?? ''}" to call`;
    throw new OxelEngineError(OxelEngineErrorText.StartProcess_FlowElementsMissing, undefined, reason);
  }
  const start = findStart(definition, ctx.startEventId);
  const beside = findBeside(run, ctx, start);
  if (beside) return goOnWith(run, beside, ctx);

  const identity = getGuidAndEntityIdForImpl(
    run,
    definition,
    ctx.parentGuid ?? '',
    start,
    entityId ?? chosenRecord(run, ctx, definition),
  );
  const back = leadBack(run, findOpenCalls(run, definition, identity.entityId), step);
  if (back) return back;
  if (canGoOn(run, identity.guid, ctx)) return goOnWith(run, identity.guid, ctx);

  const cleared = clearEarlierRun(run, identity.guid);
  const created = createInstancesOperator(cleared, identity, ctx, definition, start);
  const activated = patchInstances(created, ...(ctx.parallelProcessesToActivate ?? []));
  const counted =
    hasLoopCharacteristics(definition) && !hasDefinitionType(start)
      ? loopCounterOperator(activated, identity.guid)
      : activated;
  const { guid } = identity;
  return andThen(
    setActiveOperator(counted, guid, start),
    hasNoRounds(counted, guid)
      ? { do: 'finish process', guid, deleteInstance: false }
      : { do: 'start next', guid },
  );
}

/** What a message has started there meanwhile goes on, and so does a call that was left open in it. */
function clearEarlierRun(run: EngineRun, guid: string): EngineRun {
  const { instances, currentOverlayProcess = '' } = run.state;
  const earlier = guidsUnder(instances, guid);
  const open = [currentOverlayProcess, ...begunCalls(instances).map((call) => call.guid)];
  const kept = new Set(
    open.filter((under) => earlier.includes(under)).flatMap((under) => guidsUnder(instances, under)),
  );
  return deleteInstances(run, ...earlier.filter((under) => !kept.has(under)));
}

/** Such as a loop over the objects of a customer who has none. */
function hasNoRounds({ state }: EngineRun, guid: string): boolean {
  const process = findProcess(state.instances, guid);
  const loops = findParentInstance(state.instances, process)?.multiInstanceExecutions;
  return process?.loopCounter !== undefined && (loops?.[process.id]?.nrOfInstances ?? 1) < 1;
}

function findStart(definition: ProcessDefinition, startEventId: string | undefined): StartElement {
  const start = startEventId
    ? findFlowElement(definition, startEventId)
    : findStartEvent(definition.flowElements ?? {});
  if (!start) throw new OxelEngineError(OxelEngineErrorText.StartProcess_StartEventMissing);
  return toStartElement(start);
}

/** The process that the same event has already started beside the parent. Each message has one of its own. */
function findBeside(run: EngineRun, ctx: StartProcessContext, start: StartElement): string | null {
  if (!hasDefinitionType(start) || isMessageStartEvent(start)) return null;
  const parent = findProcess(run.state.instances, ctx.parentGuid);
  return findProcess(run.state.instances, parent?.parallelProcessesMap[start.id])?.guid ?? null;
}

/**
 * The record that the task before has selected, if any. Every process hands its last output on to the processes inside
 * it; there the id still names a record that a process around works on, and means nothing for one of another type.
 */
function chosenRecord(
  run: EngineRun,
  { lastTaskOutput, parentGuid }: StartProcessContext,
  definition: ProcessDefinition,
): EntityId | null {
  const chosen = lastTaskOutput?.activeId || null;
  const around = walkUp(run.state.instances, parentGuid);
  if (chosen === null || !isHandedOn(around, lastTaskOutput)) return chosen;
  const mainEntity = getMainEntity(definition.impl, definition.configs);
  const isItsRecord = (process: ProcessInstance) =>
    process.entityId === chosen && mainEntityOf(run, process) === mainEntity;
  return around.some(isItsRecord) ? chosen : null;
}

/** Tells the output of a task in the innermost process from one that came with its start. */
function isHandedOn(around: readonly ProcessInstance[], output: TaskOutput | null | undefined): boolean {
  const before = around.at(-2)?.lastTaskOutput;
  // After a restart of the application they are equal, not the same.
  return before === output || JSON.stringify(before) === JSON.stringify(output);
}

/** A finished process can only be looked at; whoever wants to work in it needs a new run of it. */
function canGoOn(run: EngineRun, guid: string, ctx: StartProcessContext): boolean {
  const isFinished = findProcess(run.state.instances, guid)?.state === InstanceState.COMPLETED;
  return isLiveInstance(run.state.instances, guid) && (!isFinished || ctx.readOnly === true);
}

function goOnWith(run: EngineRun, guid: string, ctx: StartProcessContext): EngineRun {
  const { readOnly } = ctx;
  const shown = walkDown(run.state.instances, guid);
  // Nobody comes back to a reminder beside what is over, nor to a call that he has ended elsewhere meanwhile.
  const isUnderWay = shown.every(({ state }) => state === InstanceState.ACTIVE);
  const parallelProcessesToActivate = isUnderWay ? shown.slice(0, 1).map(asItWas) : [];
  return andThen(takeOver(run, guid, ctx), {
    do: 'continue process',
    ctx: { guid, readOnly, parallelProcessesToActivate },
  });
}

/** A call that was left open elsewhere belongs to whoever opens it again. */
function takeOver(run: EngineRun, guid: string, ctx: StartProcessContext): EngineRun {
  const { parentGuid = '', cancelable } = ctx;
  if (findProcess(run.state.instances, guid)?.parentGuid === parentGuid) return run;
  return patchInstances(run, { guid, parentGuid, cancelable, isListed: isChosenFromList(run, parentGuid) });
}
