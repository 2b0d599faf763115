import { groupBy } from '../../../core/utility/records/lists';
import { findActivities } from '../../../state/oxel/current-process';
import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import { isUserActivity } from '../../../state/oxel/definitions/element-kinds';
import {
  begunCalls,
  findInstance,
  type Instance,
  type InstancePatch,
  type Instances,
  InstanceState,
  isProcessInstance,
  type ProcessInstance,
  processesIn,
} from '../../../state/oxel/instances';
import { walkUp } from '../../../state/oxel/process-chain';
import { deleteInstances, patchInstances } from '../run/change-instances';
import type { EngineRun } from '../run/engine-run';

/**
 * Forgets the runs of steps and processes that later ones have replaced, and the processes whose record is gone. Nobody
 * can go back to them, and a day that leads back to its list after each call would grow until the phone is full.
 */
export function forgetEarlierRuns(run: EngineRun): EngineRun {
  const processes = processesIn(run.state.instances);
  const shortened = patchInstances(run, ...processes.flatMap((process) => keepLatestSteps(run, process)));
  const { instances, currentProcess, currentOverlayProcess } = shortened.state;
  const latest = groupBy(latestRuns(instances), ({ parentGuid }) => parentGuid);
  // A call that was left open goes on wherever it is opened again. What it was opened in tells where its records come from.
  const lines = [currentProcess, currentOverlayProcess, ...begunCalls(instances).map(({ guid }) => guid)];
  const shown = lines.flatMap((guid) => walkUp(instances, guid));
  // A set hands out what is added while it is walked.
  const kept = new Set(shown.map(({ guid }) => guid));
  for (const guid of kept) {
    for (const next of guidsNamedBy(findInstance(instances, guid))) kept.add(next);
    for (const next of latest.get(guid) ?? []) kept.add(next.guid);
  }
  return deleteInstances(shortened, ...Object.keys(instances).filter((guid) => !kept.has(guid)));
}

/**
 * Only a call shows all its steps in a row, however often each was done, and their order tells in its rooms, too, what has
 * become of that which was typed; a line beside it that looks again every minute has no screen. What a way back to the
 * last screen leads through again stays as well: the first choice behind it lays the rest out anew.
 */
function keepLatestSteps(run: EngineRun, process: ProcessInstance): InstancePatch[] {
  const steps = findActivities(run.state.instances, process.completedActivityGuids);
  const latest = new Map(steps.map(({ id, guid }) => [id, guid]));
  if (latest.size === steps.length) return [];
  const isInCall = walkUp(run.state.instances, process.guid).some(({ impl }) => impl === 'call-process');
  if (isInCall && steps.some(isUserActivity)) return [];
  const screen = steps.findLastIndex(({ $type }) => $type === BpmnElementType.UserTask);
  const choice = steps.findIndex(
    ({ $type }, at) => at > screen && $type === BpmnElementType.ExclusiveGateway,
  );
  const kept = steps.filter(({ id, guid }, at) => latest.get(id) === guid || (at >= screen && at <= choice));
  return [{ guid: process.guid, completedActivityGuids: kept.map(({ guid }) => guid) }];
}

/** What began last of each step, and of each process on the same record. */
function latestRuns(instances: Instances): Instance[] {
  const begun = Object.values(instances).filter(
    ({ startTimestamp, state }) => startTimestamp && state !== InstanceState.REMOVED,
  );
  return [...new Map(begun.map((instance) => [placeOf(instance), instance])).values()];
}

function placeOf(instance: Instance): string {
  const { parentGuid, id } = instance;
  return JSON.stringify(
    isProcessInstance(instance)
      ? [parentGuid, id, instance.triggerEventId, instance.entityId]
      : [parentGuid, id],
  );
}

function guidsNamedBy(instance: Instance | null): string[] {
  if (!instance) return [];
  if (!isProcessInstance(instance)) return instance.calledInstance ? [instance.calledInstance] : [];
  const { completedActivityGuids, currentActivity, pendingActivityGuids } = instance;
  return [
    ...completedActivityGuids,
    ...pendingActivityGuids,
    ...Object.values(instance.parallelProcessesMap),
    ...Object.values(instance.interrupted ?? {}),
    ...[currentActivity, instance.activeParallelProcess].filter((guid) => guid !== null),
  ];
}
