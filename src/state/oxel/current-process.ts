import { isUserActivity } from './definitions/element-kinds';
import { type ActivityInstance, findActivity, type Instances, type ProcessInstance } from './instances';
import { isParallelProcess, latestStop, shownBeside, walkDown, walkUp } from './process-chain';

/** What a process is looked up in. */
export interface RunningInstances {
  readonly instances: Instances;
  /** That of the day. */
  readonly currentProcess?: string;
  /** What a message has started beside it, such as an urgent call. */
  readonly currentOverlayProcess?: string;
}

/**
 * Where the technician works: in what a message has started as soon as that has a screen, until it ends or waits for
 * something. Meanwhile his day lies beneath, as he left it.
 */
export function lineAtHand({
  instances,
  currentProcess,
  currentOverlayProcess,
}: RunningInstances): string | undefined {
  return isUserActivity(latestStop(instances, walkDown(instances, currentOverlayProcess)))
    ? currentOverlayProcess
    : currentProcess;
}

/** The process shown deepest, or with a guid that process, or the parallel process shown in its place. */
export function findCurrentProcess(state: RunningInstances, guid?: string | null): ProcessInstance | null {
  const process = processPath(state, guid).at(-1) ?? null;
  return shownBeside(state.instances, process) ?? process;
}

/** The process whose header is shown: a parallel process leaves the header to the process it belongs to. */
export function findCurrentNonParallelProcess(
  state: RunningInstances,
  guid?: string | null,
): ProcessInstance | null {
  return processPath(state, guid).findLast((process) => !isParallelProcess(process)) ?? null;
}

export function findCurrentActivity(
  instances: Instances,
  process: ProcessInstance | null,
): ActivityInstance | null {
  return findActivity(instances, process?.currentActivity);
}

/** The activity records for some guids of a process's lists. */
export function findActivities(instances: Instances, guids: readonly string[]): ActivityInstance[] {
  return guids.map((guid) => findActivity(instances, guid)).filter((activity) => activity !== null);
}

function processPath(state: RunningInstances, guid?: string | null): ProcessInstance[] {
  return guid ? walkUp(state.instances, guid) : walkDown(state.instances, lineAtHand(state));
}
