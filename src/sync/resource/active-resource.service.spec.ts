import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { firstValueFrom } from 'rxjs';
import { OxelEnvironmentToken } from '../../platform/environment/environment.token';
import { SetActiveResource } from '../../state/app/app.actions';
import { AppState } from '../../state/app/app.state';
import { CreateOrReplace, SetActive } from '../../state/entities/entities.actions';
import { EntitiesState } from '../../state/entities/entities.state';
import { EntityDataService } from '../data/entity-data.service';
import { ActiveResourceService } from './active-resource.service';

describe('ActiveResourceService', () => {
  const engineer = { Nr: 1, Id: 'E1' };
  const getActive = vi.fn();
  let store: Store;
  let resource: ActiveResourceService;

  const engineerIds = async () => [
    resource.getActiveEngineerId('process'),
    await firstValueFrom(resource.selectActiveEngineerId()),
  ];

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideStore([AppState, EntitiesState]),
        { provide: OxelEnvironmentToken, useValue: {} },
        { provide: EntityDataService, useValue: { getActive } },
      ],
    });
    store = TestBed.inject(Store);
    store.dispatch([new SetActiveResource('R17'), new CreateOrReplace('Engineer', [engineer])]);
    resource = TestBed.inject(ActiveResourceService);
  });

  it('lets whoever is logged in work for themselves', async () => {
    expect(await engineerIds()).toEqual(['R17', 'R17']);
  });

  it('lets a driver work for the engineer of the tour', async () => {
    store.dispatch(new CreateOrReplace('Module', [{ Nr: 1 }, { Nr: 2, Name: 'm_driverlogin' }]));
    getActive.mockReturnValue(null);
    expect(await engineerIds()).toEqual([null, null]);
    getActive.mockReturnValue(engineer);
    store.dispatch(new SetActive('Engineer', 1));
    expect(await engineerIds()).toEqual(['E1', 'E1']);
    expect(getActive).toHaveBeenCalledWith({ parentGuid: 'process' }, 'Engineer');
  });
});
