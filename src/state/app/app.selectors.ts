import { createPropertySelectors, createSelector } from '@ngxs/store';
import type { AppStateModel } from './app-state.model';
import { AppState } from './app.state';

export const selectAppState = createSelector([AppState], (state: AppStateModel) => state);

/** One selector a field: `selectApp.serverUrl`. */
export const selectApp = createPropertySelectors<AppStateModel>(AppState);

export const selectQueueStatus = selectApp.requestQueue;

/** Read by the date and time picker as the earliest sensible start. */
export const selectLastStateChangeTimestamp = createSelector(
  [selectApp.lastStateChangeTimestamp],
  (timestamp) => timestamp,
);
