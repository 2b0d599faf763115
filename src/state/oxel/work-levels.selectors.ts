import { createSelector } from '@ngxs/store';
import { findCurrentProcess } from './current-process';
import { selectOxelState } from './oxel.selectors';
import { nearestRecord, workLevels } from './work-levels';

/** Those of a process; without a guid, of the one shown on the page. */
export function selectWorkLevels(guid?: string | null) {
  return createSelector([selectOxelState], (state) =>
    workLevels(
      state.instances,
      state.definitions.rootElements,
      guid || (findCurrentProcess(state)?.guid ?? ''),
    ),
  );
}

/** The number of the call that the technician works on. What a message has opened lies over the page. */
export const selectCallAtHand = createSelector(
  [selectOxelState],
  ({ instances, definitions, currentProcess, currentOverlayProcess }) => {
    const shown = findCurrentProcess({ instances, currentProcess: currentOverlayProcess ?? currentProcess });
    return nearestRecord('Task', workLevels(instances, definitions.rootElements, shown?.guid ?? ''));
  },
);
