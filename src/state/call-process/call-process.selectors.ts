/*
 * Reads what was collected for calls, by a given number or for the call at hand. The package list
 * and the process stats both go through selectActiveCall and fall back to defaults while the call
 * has no record or the record lacks the field.
 */
import { createSelector, StateToken } from '@ngxs/store';
import { selectCallAtHand } from '../oxel/work-levels.selectors';
import {
  type CallProcessStateModel,
  defaultProcessStats,
  type Preparation,
  type ProcessStats,
} from './call-process-state.model';
import type { PackageListEntry } from './package-list-entry';

const noCalls: CallProcessStateModel['calls'] = {};

/** By the numbers of the calls. */
export const selectCallProcesses = createSelector(
  [new StateToken<CallProcessStateModel>('callProcess')],
  (state) => state?.calls ?? noCalls,
);

export function selectIsPrepared(callNr: number, preparation: Preparation) {
  return createSelector(
    [selectCallProcesses],
    (calls) => calls[callNr]?.prepared?.includes(preparation) ?? false,
  );
}

/**
 * The fallback to 0 has to match getActiveCallId in the state class, or work without a call would
 * be written under one key and read under another.
 */
const selectActiveCall = createSelector(
  [selectCallProcesses, selectCallAtHand],
  (calls, id) => calls[id ?? 0],
);

/**
 * One shared array, so that the selector returns the same reference while there is no list and
 * subscribers are not told of a change.
 */
const noPackages: readonly PackageListEntry[] = [];

export const selectPackageList = createSelector(
  [selectActiveCall],
  (call) => call?.packageList ?? noPackages,
);

export const selectProcessStats = createSelector([selectActiveCall], (call): ProcessStats => ({
  ...defaultProcessStats,
  ...call?.processStats,
}));
