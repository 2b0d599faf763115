import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { ApplyWorkerChange, SetActive } from '../entities/entities.actions';
import { EntitiesState } from '../entities/entities.state';
import { defaultProcessStats } from './call-process-state.model';
import { SetPackageList, UpdatePackageStatus, UpdateProcessStats } from './call-process.actions';
import { selectPackageList, selectProcessStats } from './call-process.selectors';
import { CallProcessState } from './call-process.state';
import { type PackageListEntry, PackageScanStatus } from './package-list-entry';

const packages: PackageListEntry[] = [
  { id: '0', identCode: 'P1', status: PackageScanStatus.Untreated },
  { id: '1', identCode: 'P2', status: PackageScanStatus.Untreated },
];
const scanStats = { scanned: ['P1'], manual: [], duration: 12 };

describe('CallProcessState', () => {
  let store: Store;
  const packageList = () => store.selectSnapshot(selectPackageList);
  const processStats = () => store.selectSnapshot(selectProcessStats);

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideStore([CallProcessState, EntitiesState])] });
    store = TestBed.inject(Store);
  });

  it('keeps what was collected for each call', () => {
    store.dispatch([new SetActive('Task', 17), new SetPackageList(packages)]);
    store.dispatch(new UpdateProcessStats('scanStats', scanStats));
    store.dispatch([new SetActive('Task', 18), new SetPackageList([])]);
    expect([packageList(), processStats()]).toEqual([[], defaultProcessStats]);

    store.dispatch(new SetActive('Task', 17));
    expect([packageList(), processStats()]).toEqual([packages, { scanStats }]);
  });

  it('forgets a call that has left the device', () => {
    store.dispatch([new SetActive('Task', 17), new SetPackageList(packages)]);
    store.dispatch(new ApplyWorkerChange({ Task: { deletedKeys: ['18'] } }));
    expect(packageList()).toEqual(packages);
    store.dispatch(new ApplyWorkerChange({ Task: { deletedKeys: ['17'] } }));
    store.dispatch(new SetActive('Task', 17));
    expect(packageList()).toEqual([]);
  });

  it('changes one package and leaves the others and unknown ones alone', () => {
    store.dispatch(new UpdatePackageStatus('0', { status: PackageScanStatus.Missed }));
    expect(packageList()).toEqual([]);

    store.dispatch(new SetPackageList(packages));
    store.dispatch(new UpdatePackageStatus('1', { status: PackageScanStatus.Scanned, manualMode: true }));
    store.dispatch(new UpdatePackageStatus('7', { status: PackageScanStatus.Missed }));
    expect(packageList()).toEqual([
      packages[0],
      { id: '1', identCode: 'P2', status: PackageScanStatus.Scanned, manualMode: true },
    ]);
  });
});
