import { createSelector } from '@ngxs/store';
import { findCurrentProcess } from './current-process';
import { selectOxelState } from './oxel.selectors';
import { nearestRecord, workLevels } from './work-levels';

/** Those of a process; without a guid, of the one at hand. */
export function selectWorkLevels(guid?: string | null) {
  return createSelector([selectOxelState], (state) =>
    workLevels(
      state.instances,
      state.definitions.rootElements,
      guid || (findCurrentProcess(state)?.guid ?? ''),
    ),
  );
}

/** The number of the call that the technician works on. */
export const selectCallAtHand = createSelector([selectWorkLevels()], (levels) =>
  nearestRecord('Task', levels),
);
