import { isAttachedProcess } from '../../../state/oxel/attached-process';
import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import {
  findParentInstance,
  findProcess,
  InstanceState,
  type ProcessInstance,
} from '../../../state/oxel/instances';
import { calledBy, guidsUnder } from '../../../state/oxel/process-chain';
import { putDownRecord } from '../records/chosen-records';
import { patchInstances } from '../run/change-instances';
import { type EngineRun, type StepOf, andThen, withState } from '../run/engine-run';
import { OxelEngineError, OxelEngineErrorText } from '../run/oxel-engine-error';
import { asItWas, giveBack } from '../starting/lines-at-page';
import { forgetLoops } from './drop-steps';

/** Ends a process and gives control to whoever waits for it. */
export function finishProcessOperator(
  run: EngineRun,
  { guid, deleteInstance }: StepOf<'finish process'>,
): EngineRun {
  const process = findProcess(run.state.instances, guid);
  if (!process) throw new Error('process not found');
  if (guid === run.state.currentOverlayProcess) return withState(run, { currentOverlayProcess: undefined });

  const parent = findParentInstance(run.state.instances, process);
  // One that was left, or belongs to an earlier call, ends without taking the technician along.
  const caller = calledBy(run.state.instances, parent) === process ? parent : null;
  if (caller && !deleteInstance && hasRoundsLeft(process, caller))
    return startNextRound(run, process, caller);

  const closed = close(putDownRecord(run, process), process, deleteInstance);
  switch (process.$type) {
    case BpmnElementType.ParallelProcess:
    case BpmnElementType.EventSubProcess:
      return parent ? giveScreenBack(closed, process, parent) : closed;
    case BpmnElementType.SubProcess:
      return caller ? goOnWithCaller(closed, process, caller) : closed;
    case BpmnElementType.Process:
      return startRootAgain(closed, process);
    default:
      return closed;
  }
}

function hasRoundsLeft(process: ProcessInstance, caller: ProcessInstance): boolean {
  const loop = caller.multiInstanceExecutions[process.id];
  return (
    process.loopCounter !== undefined &&
    loop !== undefined &&
    loop.nrOfCompletedInstances + 1 < loop.nrOfInstances
  );
}

function startNextRound(run: EngineRun, process: ProcessInstance, caller: ProcessInstance): EngineRun {
  const { id, readOnly, cancelable, parentGuid, entityId } = process;
  const loop = caller.multiInstanceExecutions[id];
  const counted = { ...loop, nrOfCompletedInstances: loop.nrOfCompletedInstances + 1 };
  const patched = patchInstances(run, {
    guid: caller.guid,
    multiInstanceExecutions: { ...caller.multiInstanceExecutions, [id]: counted },
  });
  return andThen(patched, { do: 'start process', ctx: { id, readOnly, cancelable, parentGuid }, entityId });
}

function close(run: EngineRun, { guid }: ProcessInstance, deleteInstance: boolean): EngineRun {
  return patchInstances(run, {
    guid,
    state: deleteInstance ? InstanceState.REMOVED : InstanceState.COMPLETED,
    endTimestamp: run.now,
    readOnly: true,
    currentActivity: null,
    ...(deleteInstance && { pendingActivityGuids: [] }),
  });
}

export function giveScreenBack(
  run: EngineRun,
  { guid }: ProcessInstance,
  parent: ProcessInstance,
): EngineRun {
  const others = Object.entries(parent.parallelProcessesMap).filter(([, beside]) => beside !== guid);
  return patchInstances(run, {
    ...giveBack(parent, guid),
    parallelProcessesMap: Object.fromEntries(others),
  });
}

function goOnWithCaller(run: EngineRun, process: ProcessInstance, caller: ProcessInstance): EngineRun {
  const informed = patchInstances(forgetLoops(run, caller, [caller.currentActivity ?? '']), {
    guid: caller.guid,
    lastTaskOutput: process.lastTaskOutput ?? caller.lastTaskOutput,
  });
  // A caller that was itself left goes on when the technician comes back to it.
  if (!isAttachedProcess(informed.state, caller.guid)) return informed;
  // Whoever works beside it meanwhile, or in what it runs beside, stays there.
  const shown = [caller, findParentInstance(run.state.instances, caller)].filter((around) => around !== null);
  return andThen(informed, {
    do: 'continue process',
    ctx: { guid: caller.guid, parallelProcessesToActivate: shown.map(asItWas) },
  });
}

/** Milliseconds that a day without anything to do lasts at least. */
export const shortestDay = 60_000;

/**
 * The application always has a current process; a message shown over it outlives the day's end. A day of operations
 * alone, such as one that finds no tour, would start again at once, and leave the page no time for anything else.
 */
function startRootAgain(run: EngineRun, { hasWaited, startTimestamp }: ProcessInstance): EngineRun {
  if (!hasWaited && run.now.getTime() - startTimestamp.getTime() < shortestDay) {
    throw new OxelEngineError(OxelEngineErrorText.StartRootProcess_NoWaitingStep);
  }
  const { instances, currentOverlayProcess } = run.state;
  const kept = guidsUnder(instances, currentOverlayProcess).map((kept) => [kept, instances[kept]]);
  const emptied = withState(run, { instances: Object.fromEntries(kept), currentProcess: undefined });
  return andThen(emptied, { do: 'start root process' });
}
