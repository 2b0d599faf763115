/*
 * Tests the unloading of packages, from the order in which they come into view to what ends up in
 * records and statistics. The first tests feed nextToDo with plain entries. The others open the
 * list and the scan modal over the same store; the modal's methods are called directly, and settle
 * gives the list its turn to write back what changed. The expectations read the stored list, the
 * messages and the marks on the packages.
 */
import { TestBed } from '@angular/core/testing';
import { selectPackageList, selectProcessStats } from '../../../state/call-process/call-process.selectors';
import { type PackageListEntry, PackageScanStatus } from '../../../state/call-process/package-list-entry';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { act, DeliveryTrial, settle } from '../articles/delivery-trial.fixture';
import { PackagesComponent } from '../packages/packages.component';
import { PackageListComponent } from './package-list.component';
import { PackageScanComponent } from './package-scan.component';
import { nextToDo } from './package-status';

const { Untreated, Missed, Scanned } = PackageScanStatus;

const entry = (id: string, status: PackageScanStatus): PackageListEntry => ({ id, identCode: id, status });

// Each row gives the states from top to bottom, the index in view and the id expected next. In the
// last row the package in view is the only untreated one, so it stays although another is missing:
// open ones come before missing ones.
it.each([
  ['the next open one', [Untreated, Untreated, Untreated], 1, '2'],
  ['an open one further up', [Untreated, Scanned, Scanned], 1, '0'],
  ['a missing one before a scanned one', [Scanned, Scanned, Missed], 0, '2'],
  ['itself when nothing else is open', [Scanned, Untreated, Missed], 1, '1'],
])('goes on with %s', (_, states, current, next) => {
  const entries = states.map((status, at) => entry(`${at}`, status));
  expect(nextToDo(entries, entries[current])?.id).toBe(next);
});

it('begins at the top again when the package in view was just dealt with', () => {
  const entries = [Untreated, Scanned, Untreated].map((status, at) => entry(`${at}`, status));
  // The entry passed in still says Untreated, as when it came into view, while the list has it as
  // Scanned. That makes the search start at the top and give '0'; going on from there would give
  // '2'.
  expect(nextToDo(entries, entry('1', Untreated))?.id).toBe('0');
});

describe('the packages of a call', () => {
  let trial: DeliveryTrial;
  const list = () => trial.tasks.engine.store.selectSnapshot(selectPackageList);
  const states = () => list().map(({ identCode, status }) => `${identCode} ${PackageScanStatus[status]}`);
  const openList = () => trial.open(PackageListComponent);
  const openScan = (config = {}) => {
    const modal = TestBed.createComponent(PackageScanComponent);
    modal.componentRef.setInput('packageListConfig', { startInManualMode: true, ...config });
    return modal;
  };

  beforeEach(() => {
    trial = new DeliveryTrial().deliver(
      { IdentCode: 'A1234', SequenceNumber: 10 },
      { IdentCode: 'B1234', SequenceNumber: 2 },
      { IdentCode: 'left', pickUpPackageHandlingState: -1 },
    );
    trial.reach({ sortBy: 'PurchasePackage.SequenceNumber' });
  });

  it('follow the call, keep what was done to them, and leave out what was missing at the depot', async () => {
    const screen = await openList();
    expect(states()).toEqual(['A1234 Untreated', 'B1234 Untreated']);
    await act(openScan(), 'handleScannedCode', 'B1234', true);
    trial.tasks.hold('PurchasePackage', { NR: 4, PurchaseNr: 1, IdentCode: 'new', SequenceNumber: 1 });
    await settle(screen);
    // SequenceNumber is ordered as text here: 1, 10, 2. The scan of B1234 survives the new row
    // because keepStatus finds the entry by its id.
    expect(states()).toEqual(['new Untreated', 'A1234 Untreated', 'B1234 Scanned']);
    expect(list()[2].manualMode).toBe(true);
  });

  it('are told apart though they end alike, and counted for the steps that follow', async () => {
    const screen = await openList();
    const modal = openScan({ codeScanned: 'ok', codeAlreadyScanned: 'again', codeNotFound: 'whose?' });
    await act(modal, 'handleScannedCode', 'B1234');
    await act(modal, 'handleScannedCode', 'B1234');
    // Both codes end in 1234, but handleScannedCode accepts only whole codes, so nothing is
    // marked.
    await act(modal, 'handleScannedCode', '1234');
    expect(states()).toEqual(['A1234 Untreated', 'B1234 Scanned']);
    trial.answer = true;
    await act(modal, 'presentMissingAlert');
    expect(states()).toEqual(['A1234 Missed', 'B1234 Scanned']);
    expect(trial.told).toEqual([
      ['B1234: ok', 'success'],
      ['B1234: again', 'note'],
      ['1234: whose?', 'warning'],
      ['A1234: ', 'warning'],
    ]);
    await settle(screen);
    expect(trial.tasks.engine.store.selectSnapshot(selectProcessStats).scanStats).toMatchObject({
      scanned: ['B1234'],
      manual: [],
    });
  });

  it('are ticked at the door unless one is missing, which may turn up on either screen', async () => {
    trial.deliver({ IdentCode: 'there' }, { IdentCode: 'gone' }).reach({ allPackagesPreselected: true });
    const marks = () => [1, 2].map((nr) => trial.package(nr)?.deliveryPackageHandlingState);
    const screen = await openList();
    const modal = openScan();
    trial.answer = true;
    await act(modal, 'handleScannedCode', 'there');
    await act(modal, 'presentMissingAlert');
    await trial.open(PackagesComponent);
    // The scan of 'there' wrote no mark, as the package was never missing; its 1 comes from the
    // preselection in PackagesComponent. The missing one keeps its -1.
    expect(marks()).toEqual([1, -1]);
    // Here the scan does write a mark, since the earlier miss has to be lifted in the record, too.
    await act(modal, 'handleScannedCode', 'gone');
    expect(marks()).toEqual([1, 2]);

    // Another screen first reports 'there' missing, then present again. keepStatus follows both
    // ways: the mark -1 beats the earlier scan, and its removal gives Scanned.
    for (const [mark, status] of [
      [-1, 'Missed'],
      [1, 'Scanned'],
    ] as const) {
      TestBed.inject(EntityDataService).draft('PurchasePackage', [1], { deliveryPackageHandlingState: mark });
      await settle(screen);
      expect(states()).toEqual([`there ${status}`, 'gone Scanned']);
    }
  });

  it('stay in the list of a depot where they are missing, as they may turn up there', async () => {
    trial.tasks.hold('Task', { Nr: 18, DepotTaskNr: 17 });
    trial.deliver({ IdentCode: 'gone', PurchaseNr: 2 }).reach({}, { DepotStop: true });
    const screen = await openList();
    await act(screen, 'openScanModal');
    const modal = openScan();
    // Takes the field that the list handed to its own modal. The default of this input would put
    // the mark on the delivery instead of the pick-up.
    modal.componentRef.setInput('handlingField', (trial.asked[0] as PackageScanComponent).handlingField);
    trial.answer = true;
    await act(modal, 'presentMissingAlert');
    await settle(screen);
    expect([states(), trial.package(1)?.pickUpPackageHandlingState]).toEqual([['gone Missed'], -1]);
  });

  it('are unloaded together when they lie in one box, under one label', async () => {
    trial.deliver({ IdentCode: 'box' }, { IdentCode: 'box' }, { IdentCode: 'other' });
    await openList();
    // One code matches two packages. Both are marked, but the message appears once.
    await act(openScan(), 'handleScannedCode', 'box');
    expect(states()).toEqual(['box Scanned', 'box Scanned', 'other Untreated']);
    expect(trial.told).toEqual([['box: ', 'success']]);
  });
});
