import { getActionTypeFromInstance, type NgxsNextPluginFn } from '@ngxs/store';
import { EntitySchema } from '../../core/entities/entity-schema';
import { pickKeys } from '../../core/utility/records/records';
import { type AppStateModel, defaultAppState, keptAtLogout } from '../../state/app/app-state.model';
import { Logout } from '../../state/app/app.actions';
import { defaultCallProcessState } from '../../state/call-process/call-process-state.model';
import { oxelEngineDefaults } from '../../state/oxel/oxel-engine-state';

/** All four stores as they are before anyone has logged in. */
export const initialStoreState = {
  app: defaultAppState,
  callProcess: defaultCallProcessState,
  oxel: oxelEngineDefaults,
  entities: EntitySchema,
};

/** Empties every store when someone logs out. What belongs to the device, not to its user, stays. */
export function logoutStateReset(state: { app: AppStateModel }, action: unknown, next: NgxsNextPluginFn) {
  if (getActionTypeFromInstance(action) !== Logout.type) return next(state, action);
  const app = { ...defaultAppState, ...pickKeys(state.app, keptAtLogout) };
  return next({ ...initialStoreState, app }, action);
}
