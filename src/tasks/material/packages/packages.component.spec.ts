import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { HeaderService } from '../../../widgets/header/header.service';
import { act, DeliveryTrial, settle } from '../articles/delivery-trial.fixture';
import { PackagesComponent } from './packages.component';

/** Stop 17 is a depot: package 1 goes to the first customer, 2 and 3 to the last. */
describe('PackagesComponent', () => {
  let trial: DeliveryTrial;
  const marks = () => [1, 2, 3].map((nr) => trial.package(nr)?.pickUpPackageHandlingState);
  const open = (configs = {}) => trial.reach(configs, { DepotStop: true }).open(PackagesComponent);

  beforeEach(() => {
    trial = new DeliveryTrial();
    trial.tasks.hold(
      'Task',
      { Nr: 18, DepotTaskNr: 17, TourSequence: 1 },
      { Nr: 19, DepotTaskNr: 17, TourSequence: 3 },
    );
    trial.tasks.hold('Task2Purchase', { NR: 3, TaskNr: 19, PurchaseNr: 3 });
    trial.tasks.hold('Purchase', { NR: 3 });
    trial.deliver(
      { IdentCode: 'first', PurchaseNr: 2 },
      { IdentCode: 'last', PurchaseNr: 3 },
      { IdentCode: 'last too', PurchaseNr: 3 },
    );
  });

  it.each([
    ['refuses', true, [undefined, 2, undefined], 'danger'],
    ['takes and warns of', false, [2, 2, undefined], 'warning'],
  ])('%s a package that comes too early (strict: %s)', async (_, strictSequenceLoading, state, color) => {
    const screen = await open({ strictSequenceLoading });
    for (const code of ['last', 'first', 'unknown']) await act(screen, 'handleScannedCode', code);
    expect(marks()).toEqual(state);
    expect(trial.told).toEqual([
      ['packages_skipped', color],
      ['packages_scannedcode_not_in_tour', 'danger'],
    ]);
  });

  it('says so when a package is scanned twice', async () => {
    const screen = await open();
    for (const code of ['last', 'last']) await act(screen, 'handleScannedCode', code);
    expect(trial.told).toEqual([['packages_already_scanned', 'warning']]);
  });

  it('takes everything in a box for its one label, a box for each customer', async () => {
    const label = { IdentCode: 'box' };
    trial.deliver({ ...label, PurchaseNr: 2 }, { ...label, PurchaseNr: 3 }, { ...label, PurchaseNr: 3 });
    const screen = await open({ strictSequenceLoading: true });
    await act(screen, 'handleScannedCode', 'box');
    expect(marks()).toEqual([undefined, 2, 2]);
    await act(screen, 'handleScannedCode', 'box');
    expect([marks(), trial.told]).toEqual([[2, 2, 2], []]);
  });

  it('warns of what is left, then reports it missing and only the rest as loaded', async () => {
    const screen = await open();
    await act(screen, 'handleScannedCode', 'last');
    await act(screen, 'confirmSendingLoadingState');
    expect([trial.tasks.sent, marks()]).toEqual([[], [undefined, 2, undefined]]);
    await act(screen, 'cancelSendingLoadingStates');
    await act(screen, 'confirmSendingLoadingState');
    expect(trial.tasks.sent).toEqual([]);
    await act(screen, 'confirmSendingLoadingState');
    expect(marks()).toEqual([-1, 2, -1]);
    expect(trial.tasks.sent[0].request).toMatchObject({
      DepotCallNr: 17,
      Deliveries: [
        { Nr: 18, Packages: [] },
        { Nr: 19, Packages: [{ Identcode: 'last' }] },
      ],
    });
    expect(trial.tasks.isFinished).toBe(true);
  });

  it('ends its warning with the last package', async () => {
    const screen = await open();
    const isWarning = () => (screen.nativeElement as HTMLElement).querySelector('[role=alert]') !== null;
    await act(screen, 'confirmSendingLoadingState');
    expect(isWarning()).toBe(true);
    for (const code of ['last', 'last too', 'first']) await act(screen, 'handleScannedCode', code);
    expect(isWarning()).toBe(false);
  });

  it('ticks what nobody has touched, and only at the first look', async () => {
    trial.tasks.hold('PurchasePackage', {
      ...trial.package(2)!,
      pickUpPackageHandlingState: 2,
    });
    const screen = await open({ allPackagesPreselected: true });
    expect(marks()).toEqual([1, 2, 1]);
    TestBed.inject(EntityDataService).draft('PurchasePackage', [1], { pickUpPackageHandlingState: 0 });
    screen.destroy();
    await trial.open(PackagesComponent);
    expect(marks()).toEqual([0, 2, 1]);
  });

  it('reports what a pick-up handled, for the call that the packages belong to', async () => {
    trial.reach({}, { MainType: 7, RelationNr: 19 });
    const screen = await trial.open(PackagesComponent);
    await act(screen, 'handleScannedCode', 'last too');
    await act(screen, 'confirmSendingLoadingState');
    await act(screen, 'confirmSendingLoadingState');
    expect(trial.tasks.sent[0].request).toMatchObject({
      ActualLocation: 'customer',
      Deliveries: [{ Nr: 19, Packages: [{ Identcode: 'last too' }] }],
    });
  });

  it('keeps the marks of packages that the server sends again, also after a logout', async () => {
    const screen = await open();
    await act(screen, 'handleScannedCode', 'last');
    const again = [1, 2].map((NR) => ({ NR, PurchaseNr: 3, Status: 1, pickUpPackageHandlingState: 0 }));
    await trial.tasks.receive({ PurchasePackage: again });
    await settle(screen);
    expect(marks()).toEqual([0, 2, undefined]);
    expect(trial.package(2)?.Status).toBe(1);
  });

  it('leaves its button in the header as it was put, for whoever comes back from another line of work', async () => {
    const screen = await open({
      allowedPackageHandlingModes: 'manual+scanner',
      defaultPackageHandlingMode: 'scanner',
    });
    const header = TestBed.inject(HeaderService);
    header.triggerActionButtonEvent('scanner', false);
    await settle(screen);
    expect(await firstValueFrom(header.getActionButtons())).toMatchObject([{ id: 'scanner', state: false }]);
  });

  it('lets go of the camera with the step', async () => {
    const screen = await open({ allowedPackageHandlingModes: 'scanner' });
    const isScanning = () =>
      (screen.componentInstance as unknown as { scanEnabled(): boolean }).scanEnabled();
    expect(isScanning()).toBe(true);
    trial.tasks.engine.finish();
    expect(trial.tasks.engine.store.selectSnapshot(selectCurrentActivity())?.id).toBe('User_Next');
    expect(isScanning()).toBe(false);
  });
});
