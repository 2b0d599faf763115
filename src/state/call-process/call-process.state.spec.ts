/*
 * Tests the call records through a real NGXS store: actions go in by dispatch, results are read
 * back with the package list and stats selectors. Which call those actions and selectors mean
 * depends on the engine's slice, which turnTo rewrites between steps. The handlers run
 * synchronously, so a snapshot taken right after a dispatch already shows its effect.
 */
import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore, State, Store } from '@ngxs/store';
import { ApplyWorkerChange } from '../entities/entities.actions';
import { oxelEngineDefaults, OxelStateToken } from '../oxel/oxel-engine-state';
import { defaultProcessStats } from './call-process-state.model';
import { SetPackageList, TakeUpCalls, UpdatePackageStatus, UpdateProcessStats } from './call-process.actions';
import { selectPackageList, selectProcessStats } from './call-process.selectors';
import { CallProcessState } from './call-process.state';
import { type PackageListEntry, PackageScanStatus } from './package-list-entry';

/**
 * Supplies the slice that selectCallAtHand reads. It has no actions; its content is changed by
 * turnTo alone.
 */
@State({ name: OxelStateToken, defaults: oxelEngineDefaults })
@Injectable()
class EngineState {}

const packages: PackageListEntry[] = [
  { id: '0', identCode: 'P1', status: PackageScanStatus.Untreated },
  { id: '1', identCode: 'P2', status: PackageScanStatus.Untreated },
];
const scanStats = { scanned: ['P1'], manual: [], duration: 12 };

describe('CallProcessState', () => {
  let store: Store;
  const packageList = () => store.selectSnapshot(selectPackageList);
  const processStats = () => store.selectSnapshot(selectProcessStats);

  // Makes the given call the one at hand by giving the current process a chosen Task. store.reset
  // replaces the whole state and runs no action handler, so the snapshot is spread in first to
  // keep the call records collected so far.
  const turnTo = (entityId: number) => {
    const day = { guid: 'day', id: 'Day', parentGuid: '', chosen: [{ entityName: 'Task', entityId }] };
    const instances = { day: { ...day, pendingActivityGuids: [] } };
    const oxel = { ...oxelEngineDefaults, currentProcess: 'day', instances };
    store.reset({ ...store.snapshot(), oxel });
  };

  // A new store for each test, so no records carry over from one to the next.
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideStore([CallProcessState, EngineState])] });
    store = TestBed.inject(Store);
  });

  it('keeps what was collected for each call', () => {
    turnTo(17);
    store.dispatch(new SetPackageList(packages));
    store.dispatch(new UpdateProcessStats('scanStats', scanStats));
    turnTo(18);
    store.dispatch(new SetPackageList([]));
    // Call 18 has a record with an empty list but no stats, so the stats come from the defaults
    // and not from call 17.
    expect([packageList(), processStats()]).toEqual([[], defaultProcessStats]);

    turnTo(17);
    expect([packageList(), processStats()]).toEqual([packages, { scanStats }]);
  });

  it('forgets a call that has left the device', () => {
    turnTo(17);
    store.dispatch(new SetPackageList(packages));
    // Call 18 has no record, so its removal must leave that of call 17 as it is. The keys arrive
    // as text, which matches because object keys are text too.
    store.dispatch(new ApplyWorkerChange({ Task: { deletedKeys: ['18'] } }));
    expect(packageList()).toEqual(packages);
    store.dispatch(new ApplyWorkerChange({ Task: { deletedKeys: ['17'] } }));
    turnTo(17);
    expect(packageList()).toEqual([]);
  });

  it('takes up what was collected before a logout, also for a call of which the office has told since', () => {
    // The office's report comes first and may already create a record for call 17. Taking up
    // merges field by field, so such a record must not keep the older package list out.
    store.dispatch(new ApplyWorkerChange({ Task: { items: [{ Nr: 17, Status: 5 }] } }));
    store.dispatch(new TakeUpCalls({ 17: { packageList: packages } }));
    turnTo(17);
    expect(packageList()).toEqual(packages);
  });

  it('changes one package and leaves the others and unknown ones alone', () => {
    // turnTo is not called in this test, so writes and reads all concern the one call that the
    // engine's defaults yield. There is no list yet: the id is not found and nothing is stored.
    store.dispatch(new UpdatePackageStatus('0', { status: PackageScanStatus.Missed }));
    expect(packageList()).toEqual([]);

    store.dispatch(new SetPackageList(packages));
    store.dispatch(new UpdatePackageStatus('1', { status: PackageScanStatus.Scanned, manualMode: true }));
    // No package has the id 7, so the list must stay as the update before left it.
    store.dispatch(new UpdatePackageStatus('7', { status: PackageScanStatus.Missed }));
    expect(packageList()).toEqual([
      packages[0],
      { id: '1', identCode: 'P2', status: PackageScanStatus.Scanned, manualMode: true },
    ]);
  });
});
