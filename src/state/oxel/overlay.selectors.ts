import { createSelector } from '@ngxs/store';
import { selectActivityOf, selectLastTaskOutput, selectServiceTaskOf } from './activity.selectors';
import { findCurrentProcess } from './current-process';
import { selectInstances, selectOxelState } from './oxel.selectors';
import { walkUp } from './process-chain';

const selectOverlayGuid = createSelector([selectOxelState], (state) => state.currentOverlayProcess);

/** The process that a push message started, or the one shown deepest in it; it runs over the page below. */
export const selectCurrentOverlayProcess = createSelector(
  [selectInstances, selectOverlayGuid],
  (instances, overlay) => (overlay ? findCurrentProcess({ instances, currentProcess: overlay }) : null),
);

export const selectCurrentOverlayActivity = selectActivityOf(selectCurrentOverlayProcess);

export const selectCurrentOverlayServiceTask = selectServiceTaskOf(selectCurrentOverlayActivity);

/**
 * The output that texts and conditions of a process read: the steps of an overlay have their own, all others that of
 * the current process.
 */
export function selectTaskOutputFor(processGuid: string | null | undefined) {
  return createSelector(
    [selectInstances, selectOverlayGuid, selectLastTaskOutput],
    (instances, overlay, currentOutput) => {
      const path = walkUp(instances, processGuid);
      const isInOverlay = path.some((process) => process.guid === overlay);
      return isInOverlay ? (path.at(-1)?.lastTaskOutput ?? null) : currentOutput;
    },
  );
}
