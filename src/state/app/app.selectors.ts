import { createPropertySelectors, createSelector } from '@ngxs/store';
import { isValidDate } from '../../core/dates/date-tests';
import type { AppStateModel } from './app-state.model';
import { AppState } from './app.state';

export const selectAppState = createSelector([AppState], (state: AppStateModel) => state);

/** One selector a field: `selectApp.serverUrl`. */
export const selectApp = createPropertySelectors<AppStateModel>(AppState);

export const selectQueueStatus = selectApp.requestQueue;

/** When the technician last reported something; null before the first report. */
export const selectLastReport = createSelector([selectApp.lastStateChangeTimestamp], (text) => {
  const time = new Date(text);
  return isValidDate(time) ? time : null;
});
