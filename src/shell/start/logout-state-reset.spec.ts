import { TestBed } from '@angular/core/testing';
import { provideStore, Store, withNgxsPlugin } from '@ngxs/store';
import { AppState } from '../../state/app/app.state';
import {
  Logout,
  NavigatePage,
  SetAppSettings,
  SetPictureQuality,
  SetPushToken,
} from '../../state/app/app.actions';
import { selectAppState } from '../../state/app/app.selectors';
import { defaultAppState } from '../../state/app/app-state.model';
import { CreateOrReplace } from '../../state/entities/entities.actions';
import { selectEntityList } from '../../state/entities/entities.selectors';
import { EntitiesState } from '../../state/entities/entities.state';
import { logoutStateReset } from './logout-state-reset';

it('a logout empties the stores, but for what belongs to the device', () => {
  const providers = [provideStore([AppState, EntitiesState], withNgxsPlugin(logoutStateReset))];
  const store = TestBed.configureTestingModule({ providers }).inject(Store);
  const link = { URL: 'https://s:1', Server: 's', Port: 1, FMExtID: 'R17', Locale: 'de', SSL: true };
  store.dispatch([
    new SetAppSettings(link),
    new SetPictureQuality(75),
    new NavigatePage('/root-process'),
    new SetPushToken('token'),
    new CreateOrReplace('Customer', [{ Nr: 7 }]),
  ]);

  store.dispatch(new Logout());

  expect(store.selectSnapshot(selectAppState)).toEqual({
    ...defaultAppState,
    activeResource: 'R17',
    serverUrl: 'https://s:1',
    serverIp: 's',
    serverPort: 1,
    ssl: true,
    language: 'de',
    pictureQuality: 75,
  });
  expect(store.selectSnapshot(selectEntityList('Customer'))).toEqual([]);
});
