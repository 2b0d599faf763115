import { createSelector, StateToken } from '@ngxs/store';
import { selectActiveId } from '../entities/entities.selectors';
import {
  type CallProcessStateModel,
  defaultProcessStats,
  type Preparation,
  type ProcessStats,
} from './call-process-state.model';
import type { PackageListEntry } from './package-list-entry';

const selectActiveCall = createSelector(
  [new StateToken<CallProcessStateModel>('callProcess'), selectActiveId('Task')],
  (state, id) => state?.calls[id ?? 0],
);

const noPackages: readonly PackageListEntry[] = [];

export const selectPackageList = createSelector(
  [selectActiveCall],
  (call) => call?.packageList ?? noPackages,
);

export const selectProcessStats = createSelector([selectActiveCall], (call): ProcessStats => ({
  ...defaultProcessStats,
  ...call?.processStats,
}));

const notPrepared: readonly Preparation[] = [];

export const selectPreparations = createSelector([selectActiveCall], (call) => call?.prepared ?? notPrepared);
