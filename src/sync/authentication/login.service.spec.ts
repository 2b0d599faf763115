/*
 * Tests the sequence after an accepted password with the real store, settings, navigation and
 * LoginSubject. Clearing the data, loading the workflow and starting the timers are replaced by
 * recorders that write into one list, so that their order can be compared. The last test concerns
 * the distance unit, which the service handles apart from any login.
 */
import { TestBed } from '@angular/core/testing';
import { provideStates, Store } from '@ngxs/store';
import { EnumDistanceUnit } from '../../core/entities/enums/reports/enum-distance-unit';
import { SetDistanceUnit } from '../../state/app/app.actions';
import { selectApp } from '../../state/app/app.selectors';
import { CreateOrReplace } from '../../state/entities/entities.actions';
import { EntitiesState } from '../../state/entities/entities.state';
import { DataService } from '../data/data.service';
import { Device, startOn } from '../transport/server-access.fixture';
import { LoginService } from './login.service';
import { LoginSubject } from './login-subject';
import { WorkCompanions } from './work-companion';
import { WorkflowLoading, WorkflowLoadResult } from './workflow-loading';

const address = { userId: 'R5', serverUrl: 'https://new.example' };

describe('LoginService', () => {
  const steps: string[] = [];
  // What the replaced load will answer; a test sets it before it logs in.
  let loaded: WorkflowLoadResult;
  let store: Store;

  beforeEach(() => {
    // The list is one constant for all tests, so it is emptied in place.
    steps.length = 0;
    // Makes a function that notes its name and arguments as one text: step('deleteAll') called
    // with (true, true) adds "deleteAll true true".
    const step =
      (name: string) =>
      (...given: unknown[]) =>
        void steps.push([name, ...given].join(' '));
    const load = async (resourceId: string) => {
      steps.push(`load ${resourceId}`);
      return loaded;
    };
    startOn(
      new Device(),
      [],
      [
        provideStates([EntitiesState]),
        { provide: DataService, useValue: { deleteAll: step('deleteAll') } },
        { provide: WorkflowLoading, useValue: { load } },
        { provide: WorkCompanions, useValue: { initTimerServices: step('timers') } },
      ],
    );
    store = TestBed.inject(Store);
  });

  it('clears the data of another server, loads the workflow and opens the root process', async () => {
    loaded = WorkflowLoadResult.WorkflowLoaded;
    const result = await TestBed.inject(LoginService).login({ ...address, resetMasterData: true });
    expect(result).toEqual({ success: true, response: loaded });
    // The order is the point: clearing ends before the load begins, and the timers start only once
    // the workflow is there.
    expect(steps).toEqual(['deleteAll true true', 'load R5', 'timers']);
    expect(TestBed.inject(LoginSubject).value).toBe(true);
    expect(store.selectSnapshot(selectApp.currentPage)).toBe('/root-process');
    expect(store.selectSnapshot(selectApp.serverUrl)).toBe(address.serverUrl);
    expect(store.selectSnapshot(selectApp.activeResource)).toBe('R5');
  });

  it('leaves nobody logged in without a workflow', async () => {
    loaded = WorkflowLoadResult.NoWorkflow;
    const result = await TestBed.inject(LoginService).login({ ...address, resetMasterData: false });
    expect(result).toEqual({ success: false, response: loaded });
    // Neither deleteAll, as the server is the same, nor the timers, as there is nothing to work
    // with.
    expect(steps).toEqual(['load R5']);
    expect(TestBed.inject(LoginSubject).value).toBe(false);
    expect(store.selectSnapshot(selectApp.currentPage)).toBe('');
    // The id was set before the load and has been taken back after it.
    expect(store.selectSnapshot(selectApp.activeResource)).toBe('');
  });

  it("takes over the server's distance unit once, for a device without one", () => {
    const unit = () => store.selectSnapshot(selectApp.distanceUnit);
    const settingsWith = (DistanceUnit: EnumDistanceUnit) =>
      store.dispatch(new CreateOrReplace('Settings', [{ NR: 1, DistanceUnit }]));
    // The type knows no missing unit, hence the cast; this plays a device on which none was ever
    // chosen.
    store.dispatch(new SetDistanceUnit(undefined as unknown as EnumDistanceUnit));
    // Creating the service is enough, since its constructor begins to wait for the unit.
    TestBed.inject(LoginService);
    expect(unit()).toBeUndefined();
    settingsWith(EnumDistanceUnit.enumdistanceunit_miles);
    expect(unit()).toBe(EnumDistanceUnit.enumdistanceunit_miles);
    settingsWith(EnumDistanceUnit.enumdistanceunit_kilometer);
    // The first unit taken over ended the waiting, so kilometers from the server no longer replace
    // miles.
    expect(unit()).toBe(EnumDistanceUnit.enumdistanceunit_miles);
  });
});
