import { createSelector } from '@ngxs/store';
import { findCurrentNonParallelProcess, findCurrentProcess, lineAtHand } from './current-process';
import {
  type ElementDefinition,
  findElementDefinition,
  findFlowElement,
  findRootElement,
  findRootProcess,
  labelOfLine,
} from './definitions/find-definition';
import { findInstance, findParentInstance, findProcess, type Instances } from './instances';
import { oxelEngineDefaults, OxelStateToken } from './oxel-engine-state';
import { isParallelProcess, shownBeside, walkDown, walkUp } from './process-chain';

export const selectOxelState = createSelector([OxelStateToken], (state) => state ?? oxelEngineDefaults);

export const selectInstances = createSelector(
  [selectOxelState],
  (state) => state.instances ?? oxelEngineDefaults.instances,
);

export const selectRootElements = createSelector(
  [selectOxelState],
  (state) => state.definitions?.rootElements ?? oxelEngineDefaults.definitions.rootElements,
);

/** The process of the day, or the one that a message has started, whichever the technician works in. */
export const selectLineAtHand = createSelector([selectOxelState, selectInstances], (state, instances) =>
  lineAtHand({ ...state, instances }),
);

/** True while what a message has started has the page. */
export const selectIsDayBeneath = createSelector(
  [selectOxelState, selectLineAtHand],
  ({ currentProcess }, line) => line !== currentProcess,
);

/** The instances and the process at hand, from which the walk to the current process starts. */
const selectRun = createSelector([selectInstances, selectLineAtHand], (instances, currentProcess) => ({
  instances,
  currentProcess,
}));

/** The process at hand, or the parallel process shown in its place. */
export const selectTopProcessGuid = createSelector([selectRun], ({ instances, currentProcess }) =>
  topProcessGuid(instances, currentProcess),
);

function topProcessGuid(instances: Instances, line: string | undefined): string | undefined {
  return shownBeside(instances, findProcess(instances, line))?.guid ?? line;
}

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
    guid ? walkUp(instances, guid) : walkDown(instances, top),
  );
}

/** Those of the day, also while something urgent is at hand. */
export const selectProcessChainOfDay = createSelector(
  [selectInstances, selectOxelState],
  (instances, { currentProcess }) => walkDown(instances, topProcessGuid(instances, currentProcess)),
);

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
    const definition = findRootElement(rootElements, line.id);
    return labelOfLine(definition, findFlowElement(definition, line.triggerEventId));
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
