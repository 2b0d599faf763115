import { createSelector } from '@ngxs/store';
import { oxelEngineDefaults, OxelStateToken } from './oxel-engine-state';

/**
 * From the login on, before its first records come, until the logout. It stands by itself because the first page needs no
 * more of the engine.
 */
export const selectHasWorkflow = createSelector([OxelStateToken], (state) => {
  const { No, Version } = state?.workflow ?? oxelEngineDefaults.workflow;
  return (Version || No) > 0;
});
