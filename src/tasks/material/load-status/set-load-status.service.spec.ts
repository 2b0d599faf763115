import { TestBed } from '@angular/core/testing';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { Remove } from '../../../state/entities/entities.actions';
import { SetLoadStatusService } from './set-load-status.service';

describe('SetLoadStatusService', () => {
  let trial: TaskTrial;

  beforeEach(() => {
    trial = new TaskTrial().hold('Task', { Nr: 12, DepotTaskNr: 17 }, { Nr: 9, DepotTaskNr: 17 });
    trial.hold('Purchase', { NR: 1 }, { NR: 2 });
    trial.hold('Task2Purchase', { NR: 1, TaskNr: 12, PurchaseNr: 1 }, { NR: 2, TaskNr: 17, PurchaseNr: 2 });
    trial.hold(
      'PurchasePackage',
      { NR: 1, PurchaseNr: 1, IdentCode: 'picked', pickUpPackageHandlingState: 1 },
      {
        NR: 2,
        PurchaseNr: 1,
        IdentCode: 'left',
        pickUpPackageHandlingState: 0,
        deliveryPackageHandlingState: 1,
      },
      { NR: 3, PurchaseNr: 2, IdentCode: 'handed over', deliveryPackageHandlingState: 2 },
      { NR: 4, PurchaseNr: 2, IdentCode: 'untouched' },
      { NR: 5, PurchaseNr: 2, IdentCode: 'missing at the door', deliveryPackageHandlingState: -1 },
      { NR: 6, PurchaseNr: 1, IdentCode: 'missing at the depot', pickUpPackageHandlingState: -1 },
    );
  });

  it('reports what was loaded for the calls of a depot stop, and ends the stop', async () => {
    await trial.hold('Task', { Nr: 17, DepotStop: true, Status: 5 }).reach().run(SetLoadStatusService);
    expect(trial.sent[0].request).toMatchObject({
      ActualLocation: 'on_delivery_truck_id',
      DepotCallNr: 17,
      Deliveries: [
        { Nr: 9, Packages: [] },
        { Nr: 12, Packages: [{ Identcode: 'picked' }, { Identcode: 'left' }] },
      ],
    });
    expect(trial.sent[0].localChanges).toEqual({ Task: { 17: { Status: 6 } } });
    expect(trial.record('Task', 17)?.Status).toBe(6);
    expect(trial.isFinished).toBe(true);
  });

  it('reports what was delivered to a customer, and leaves the call open', async () => {
    await trial.hold('Task', { Nr: 17, Status: 5 }).reach().run(SetLoadStatusService);
    expect(trial.sent[0].request).toMatchObject({
      ActualLocation: 'customer',
      Deliveries: [{ Nr: 17, Packages: [{ Identcode: 'handed over' }, { Identcode: 'untouched' }] }],
    });
    expect(trial.sent[0].request).not.toHaveProperty('DepotCallNr');
    expect([trial.sent[0].localChanges, trial.record('Task', 17)?.Status]).toEqual([undefined, 5]);
  });

  it('reports again what turns out to be missing, once the stop was reported', async () => {
    trial.hold('Task', { Nr: 17, Status: 5 }).reach(null, undefined, 17, 'set-load-status');
    const correct = () => TestBed.inject(SetLoadStatusService).reportCorrection('');
    await correct();
    expect(trial.sent).toEqual([]);
    await trial.run(SetLoadStatusService);
    TestBed.inject(EntityDataService).draft('PurchasePackage', [3], { deliveryPackageHandlingState: -1 });
    await correct();
    expect(trial.sent[1].request).toMatchObject({
      Deliveries: [{ Nr: 17, Packages: [{ Identcode: 'untouched' }] }],
    });
  });

  it('goes on where the office has taken the call away', async () => {
    trial
      .hold('Task', { Nr: 17 })
      .reach()
      .engine.store.dispatch(new Remove('Task', [17]));
    await trial.run(SetLoadStatusService);
    expect([trial.sent, trial.isFinished]).toEqual([[], true]);
  });

  it.each([
    [true, [[], ['picked']]],
    [false, [['handed over']]],
  ])('leaves out what nobody touched (depot stop: %s)', async (DepotStop, packages) => {
    trial.hold('Task', { Nr: 17, DepotStop }).reach();
    await TestBed.inject(SetLoadStatusService).setLoadStatusAndUpdateCallIfNecessary('', true);
    const { Deliveries } = trial.sent[0].request as unknown as {
      Deliveries: { Packages: { Identcode: string }[] }[];
    };
    expect(Deliveries.map(({ Packages }) => Packages.map(({ Identcode }) => Identcode))).toEqual(packages);
  });
});
