import { ErrorHandler, inject, makeEnvironmentProviders } from '@angular/core';
import { Actions, provideStore, withNgxsPlugin, withNgxsPreboot } from '@ngxs/store';
import { ActiveIdStorageKeys } from '../../core/entities/active-id-storage-keys';
import { buildEnvironment } from '../../core/environment/build-environment';
import { withStateStorage } from '../../engine/state/state-storage';
import { AppState } from '../../state/app/app.state';
import { EntitiesState } from '../../state/entities/entities.state';
import { ActionLogErrorHandler } from '../log/action-log-error-handler';
import { logoutStateReset } from './logout-state-reset';

/**
 * The stores, but for the engine's and that of the calls under way: these come with the workplace. Of the records only the
 * active ids are kept here, their home is the local database.
 */
export function provideStateStores() {
  return makeEnvironmentProviders([
    { provide: ErrorHandler, useExisting: ActionLogErrorHandler },
    provideStore(
      [AppState, EntitiesState],
      {
        developmentMode: !buildEnvironment.production,
        // The page allows no code made of text.
        compatibility: { strictContentSecurityPolicy: true },
        selectorOptions: { suppressErrors: buildEnvironment.production, injectContainerState: false },
      },
      withNgxsPreboot(() => inject(ActionLogErrorHandler).follow(inject(Actions))),
      withNgxsPlugin(logoutStateReset),
      withStateStorage(['oxel', 'app', 'callProcess', ...ActiveIdStorageKeys]),
    ),
  ]);
}
