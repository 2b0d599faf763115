import { createSelector } from '@ngxs/store';
import { findCurrentNonParallelProcess, findCurrentProcess } from './current-process';
import {
  type ElementDefinition,
  findElementDefinition,
  findFlowElement,
  findRootElement,
  findRootProcess,
} from './definitions/find-definition';
import { findInstance, findParentInstance, findProcess } from './instances';
import { oxelEngineDefaults, OxelStateToken } from './oxel-engine-state';
import { getProcessChain, isParallelProcess, walkDown } from './process-chain';

export const selectOxelState = createSelector([OxelStateToken], (state) => state ?? oxelEngineDefaults);

export const selectInstances = createSelector(
  [selectOxelState],
  (state) => state.instances ?? oxelEngineDefaults.instances,
);

export const selectRootElements = createSelector(
  [selectOxelState],
  (state) => state.definitions?.rootElements ?? oxelEngineDefaults.definitions.rootElements,
);

const selectRootGuid = createSelector([selectOxelState], (state) => state.currentProcess);

/** The instances and the root process, from which the walk to the current process starts. */
const selectRun = createSelector([selectInstances, selectRootGuid], (instances, currentProcess) => ({
  instances,
  currentProcess,
}));

/** The root process, or the parallel process shown in its place. */
export const selectTopProcessGuid = createSelector(
  [selectRun],
  ({ instances, currentProcess }) =>
    findProcess(instances, currentProcess)?.activeParallelProcess || currentProcess,
);

/** From the login on, before its first records come, until the logout. */
export const selectHasWorkflow = createSelector(
  [selectOxelState],
  ({ workflow = oxelEngineDefaults.workflow }) => (workflow.Version || workflow.No) > 0,
);

/** The options of the root process, such as `entitiesToKeep` at logout. */
export const selectRootProcessConfigs = createSelector(
  [selectRootElements],
  (rootElements) => findRootProcess(rootElements)?.configs ?? undefined,
);

export function selectElementDefinition(id: string) {
  return createSelector([selectRootElements], (rootElements) => findElementDefinition(rootElements, id));
}

export function selectInstance(guid: string | null | undefined) {
  return createSelector([selectInstances], (instances) => findInstance(instances, guid));
}

/** What the workflow says of every instance, by its guid. */
export const selectInstanceDefinitions = createSelector(
  [selectInstances, selectRootElements],
  (instances, rootElements): Readonly<Record<string, ElementDefinition | null>> =>
    Object.fromEntries(
      Object.values(instances).map(({ guid, id }) => [guid, findElementDefinition(rootElements, id)]),
    ),
);

/** The processes from the root to the deepest one shown; with a guid, down to that instance. */
export function selectProcessChain(guid?: string | null) {
  return createSelector([selectInstances, selectTopProcessGuid], (instances, top) =>
    getProcessChain(instances, top, guid),
  );
}

/** The guids of everything on the way to the current process; the side menu marks these. */
export const selectActiveInstanceGuids = createSelector(
  [selectProcessChain()],
  (chain): ReadonlySet<string> => new Set(chain.map((instance) => instance.guid)),
);

export function selectCurrentProcess(guid?: string | null) {
  return createSelector([selectRun], (run) => findCurrentProcess(run, guid));
}

export function selectCurrentProcessGuid(guid?: string | null) {
  return createSelector([selectRun], (run) => findCurrentProcess(run, guid)?.guid ?? '');
}

export function selectCurrentNonParallelProcess(guid?: string | null) {
  return createSelector([selectRun], (run) => findCurrentNonParallelProcess(run, guid));
}

export const selectCancelable = createSelector(
  [selectCurrentNonParallelProcess()],
  (process) => process?.cancelable === true,
);

/** The name by which the side menu leads to what is shown. */
export const selectLineLabel = createSelector(
  [selectRun, selectRootElements],
  ({ instances, currentProcess }, rootElements) => {
    const line = walkDown(instances, currentProcess).findLast(isParallelProcess);
    if (!line) return findRootProcess(rootElements)?.name ?? '';
    const start = findFlowElement(findRootElement(rootElements, line.id), line.triggerEventId);
    return start?.parallelProcessConfig?.label ?? '';
  },
);

/** The title of the process header: its own, or else that of the nearest process around it that has one. */
export const selectProcessTitle = createSelector(
  [selectInstances, selectCurrentNonParallelProcess()],
  (instances, process) => {
    let titled = process;
    while (titled && !titled.title) titled = findParentInstance(instances, titled);
    return titled?.title ?? '';
  },
);
