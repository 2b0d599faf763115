import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { TypedValuesService } from '../../layout/form/typed-values.service';
import { placeOf } from '../../layout/model/layout-context';
import { selectCurrentActivity } from '../../state/oxel/activity.selectors';
import { DatabaseService } from '../../storage/database.service';
import { DraftDisk } from '../../storage/drafts/draft-disk.fixture';
import { Drafts } from '../../storage/drafts/drafts';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import { RecordDrafts } from '../../sync/data/record-drafts';
import { takeOverEarlierDrafts } from './take-over-earlier-drafts';

const booking = { NR: -1, TaskNr: 17, PlannedAmount: 2 };
const posting = { NR: -1, TaskNr: 17, Quantity: 3 };
const marked = { NR: 5, pickUpPackageHandlingState: 2 };
const typed = { fields: { Comment: 'Seal repl' }, records: {} };

describe('an update of the application', () => {
  let settings: Record<string, unknown>;
  let disk: DraftDisk;
  let trial: TaskTrial;

  /** A call is open, and the tables hold these records. */
  async function start(): Promise<void> {
    const read = async (name: string) => settings[name];
    const forget = async (names: string[]) => names.forEach((name) => delete settings[name]);
    trial = new TaskTrial(
      { provide: EncryptedSettings, useValue: { read, forget } },
      { provide: DatabaseService, useValue: { appStarted: of(true) } },
      disk.provider,
    );
    trial.reach();
    await TestBed.inject(Drafts).ready;
  }

  const place = () => {
    const { guid, parentGuid } = trial.engine.store.selectSnapshot(selectCurrentActivity())!;
    return { activityGuid: guid, parentGuid };
  };
  const takeOver = () => takeOverEarlierDrafts(TestBed.inject(Injector));
  const draftsOf = (...names: readonly (readonly [string, number])[]) =>
    names.map(([name, id]) => TestBed.inject(RecordDrafts).find(name, id));

  beforeEach(() => {
    localStorage.clear();
    disk = new DraftDisk();
    settings = {};
  });

  it('amid a call keeps what was typed, entered and marked, and takes it over once', async () => {
    await start();
    trial.hold('SCService2Call', booking, { NR: 7 }).hold('PurchasePackage', marked, { NR: 6 });
    trial.hold('MaterialPosting', posting, { ...posting, NR: -2 });
    trial.queue.push({ index: 1, item: { localChanges: { MaterialPosting: { '-2': {} } } } } as never);
    settings = {
      token: 'own',
      typedValues: { [placeOf(place())]: typed },
      unsentBookings: [[7, { PlannedAmount: 4 }]],
    };
    await takeOver();
    expect(settings).toEqual({ token: 'own' });
    expect(TestBed.inject(TypedValuesService).find(place()).fields).toEqual(typed.fields);
    const names = [
      ['SCService2Call', -1],
      ['SCService2Call', 7],
      ['MaterialPosting', -1],
      ['MaterialPosting', -2],
      ['PurchasePackage', 5],
      ['PurchasePackage', 6],
    ] as const;
    const { NR: _nr, ...marks } = marked;
    expect(draftsOf(...names)).toEqual([booking, { PlannedAmount: 4 }, posting, undefined, marks, undefined]);
    await TestBed.inject(Drafts).forgetAll();
    await takeOver();
    expect(draftsOf(names[0])).toEqual([undefined]);
  });

  it.each([
    ['R17', 'gives its owner', true],
    ['R18', 'gives nobody else', false],
  ])('behind a logout of %s %s what he has left', async (owner, _, isOwner) => {
    await start();
    const { id } = trial.engine.store.selectSnapshot(selectCurrentActivity())!;
    const others = {
      unsentMaterial: JSON.stringify({ orders: [], postings: [posting] }),
      unsentBookings: JSON.stringify({ made: [booking], changes: [[7, { PlannedAmount: 4 }]] }),
      packageMarks: JSON.stringify({ 5: marked }),
      begunDeliveries: JSON.stringify({ 17: { prepared: ['articles'] } }),
    };
    const bySteps = { [JSON.stringify([id, 17, null, null])]: typed };
    settings = { leftValues: { owner: `${owner} `, bySteps, others } };
    await takeOver();
    await start();
    await trial.receive({ Task: [{ Nr: 17 }], PurchasePackage: [{ NR: 5 }], SCService2Call: [{ NR: 7 }] });
    expect(TestBed.inject(TypedValuesService).find(place()).fields).toEqual(isOwner ? typed.fields : {});
    expect([
      trial.record('MaterialPosting', -1)?.Quantity,
      trial.record('SCService2Call', -1)?.PlannedAmount,
      trial.record('SCService2Call', 7)?.PlannedAmount,
      trial.record('PurchasePackage', 5)?.pickUpPackageHandlingState,
      TestBed.inject(Drafts).all('begunDeliveries').length,
    ]).toEqual(isOwner ? [3, 2, 4, 2, 1] : [undefined, undefined, undefined, undefined, 0]);
  });
});
