import { createPropertySelectors, createSelector } from '@ngxs/store';
import { isValidDate } from '../../core/dates/date-tests';
import { serverAddress } from '../../core/utility/values/server-address';
import type { AppStateModel } from './app-state.model';
import { AppState } from './app.state';

export const selectAppState = createSelector([AppState], (state: AppStateModel) => state);

/** One selector a field: `selectApp.serverUrl`. */
export const selectApp = createPropertySelectors<AppStateModel>(AppState);

/**
 * To whom belongs what is made here: the technician at his server. Whoever types his name in small letters is still the same,
 * and so is a server whose address a link writes anew.
 */
export const selectOwner = createSelector(
  [selectApp.activeResource, selectApp.serverUrl],
  (technician, server) => JSON.stringify([technician.toLowerCase(), serverAddress(server)]),
);

export const selectQueueStatus = selectApp.requestQueue;

/** When the technician last reported something; null before the first report. */
export const selectLastReport = createSelector([selectApp.lastStateChangeTimestamp], (text) => {
  const time = new Date(text);
  return isValidDate(time) ? time : null;
});
