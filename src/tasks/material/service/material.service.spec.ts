import { TestBed } from '@angular/core/testing';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { serializeRequest } from '../../../sync/messages/request-body';
import type { QueueEntry } from '../../../sync/queue/request-queue-item';
import { SetActiveResource } from '../../../state/app/app.actions';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import { ClearEngine, StartProcess } from '../../../state/oxel/oxel-engine.actions';
import { selectProcessChain } from '../../../state/oxel/oxel.selectors';
import { MaterialBookings } from './material-bookings';
import { MaterialService } from './material.service';

const {
  enummaterialtabletype_none: nowhere,
  enummaterialtabletype_engineer: van,
  enummaterialtabletype_customer: customer,
  enummaterialtabletype_store: store,
} = EnumMaterialTableType;

const engineerNr = 5;
const time = new Date(2024, 2, 5, 9);

describe('What is known of material', () => {
  const yesNo = vi.fn(async () => true);
  let trial: TaskTrial;
  let bookings: MaterialBookings;

  beforeEach(() => {
    yesNo.mockClear();
    trial = new TaskTrial({ provide: AlertService, useValue: { yesNo } }).reach();
    trial.hold('Engineer', { Nr: engineerNr, Id: 'R17' }).hold('Task', { Nr: 17, Id: 'C-17' });
    trial
      .hold('MaterialMaster', { NR: 501, ID: 'M-501' })
      .hold('MaterialStockLocation', { NR: 5, ID: 'S-5' });
    bookings = TestBed.inject(MaterialBookings);
  });

  const postings = () => trial.engine.store.selectSnapshot(selectEntityList('MaterialPosting'));
  const amounts = () => postings().map(({ FromType, Quantity }) => [FromType, Quantity]);
  const putOnVan = (Quantity: number) =>
    trial.hold('MaterialStock', { NR: 1, MaterialMasterNr: 501, Typ: van, TypNr: engineerNr, Quantity });
  const use = (quantity: number) => bookings.setQuantityOnCall('', 501, quantity);

  it('goes to the server with what it says and nothing else', () => {
    const service = TestBed.inject(MaterialService);
    const common = { NR: -1, MaterialMaster: 501, Quantity: 2.5, ModifDate: time };
    const bodyOf = (more: object) =>
      serializeRequest(service.getAddRequestDataFromMaterialPosting({ ...common, ...more }).request);

    expect(bodyOf({ FromType: van, FromNr: 9, ToType: customer, TaskNr: 17, SerialNo: 'AB-1' })).toContain(
      '<MaterialItemID>AB-1</MaterialItemID><MaterialID>M-501</MaterialID><Quantity>2.5</Quantity>' +
        '<CallID>C-17</CallID><CallNr>17</CallNr><Stocklocation_from_type>1</Stocklocation_from_type>' +
        '<Stocklocation_from_id>R17</Stocklocation_from_id>',
    );
    const ordered = bodyOf({ FromType: store, FromNr: 5, ToType: van, OrderNr: 50 });
    expect(ordered).toContain('<OrderID>50</OrderID>');
    expect(ordered).toContain('<Stocklocation_from_id>S-5</Stocklocation_from_id>');
    expect(ordered).not.toMatch(/Call|MaterialItemID|QVID/);
  });

  it('is for the call also in a room of it, and in what a message has started there', () => {
    const service = TestBed.inject(MaterialService);
    const day = processOf(
      'Process_Day',
      { impl: 'root-process' },
      'Start > User_List > CallTask:Sub_Call > End',
    );
    const call = processOf(
      'Sub_Call',
      { impl: 'call-process' },
      'Start > Call_Room:Sub_Room > End\nStart_Message > User_Urgent > End_Urgent',
    );
    trial.engine.store.dispatch(new ClearEngine());
    trial.engine.run(workflowOf(day, call, processOf('Sub_Room', {}, 'Start > User_Catalogue > End')));
    expect(service.isInCallProcess()).toBe(false);
    trial.engine.finish({ Type: 'CallListOutput' }, 17);
    expect([trial.engine.at, service.isInCallProcess()]).toEqual(['User_Catalogue', true]);
    const chain = trial.engine.store.selectSnapshot(selectProcessChain());
    const parentGuid = chain.find(({ id }) => id === 'Sub_Call')?.guid;
    trial.engine.store.dispatch(
      new StartProcess({ id: 'Sub_Call', startEventId: 'Start_Message', parentGuid }),
    );
    expect([trial.engine.at, service.isInCallProcess()]).toEqual(['User_Urgent', true]);
  });

  it('is taken from the own van only', async () => {
    putOnVan(3);
    trial.hold(
      'MaterialStock',
      { NR: 2, MaterialMasterNr: 501, Typ: store, TypNr: engineerNr, Quantity: 100 },
      { NR: 3, MaterialMasterNr: 501, Typ: van, TypNr: 6, Quantity: 100 },
    );
    await use(5);
    expect(amounts().toSorted()).toEqual([
      [nowhere, 2],
      [van, 3],
    ]);
  });

  // On the van; the amounts entered one after the other; what is booked from the van and without a stock.
  it.each([
    [3, [5], 3, 2],
    [1.1, [2.3], 1.1, 1.2],
    [5, [3, 7], 5, 2],
    [5, [7, 6], 5, 1],
    [5, [7, 5], 5, 0],
    [5, [7, 3], 3, 0],
    [3, [2, 5], 3, 2],
    [0.3, [0.1, 0.4], 0.3, 0.1],
    [0.375, [0.125, 0.5], 0.375, 0.125],
    [0, [2, 4], 0, 4],
  ])('is split between the van and no stock: %d on the van, used %j', async (stock, entered, ofVan, rest) => {
    putOnVan(stock);
    for (const quantity of entered) await use(quantity);
    const expected = [
      [van, ofVan],
      [nowhere, rest],
    ].filter(([, quantity]) => quantity > 0);
    expect(amounts()).toEqual(expected);
    expect(yesNo).not.toHaveBeenCalled();
  });

  it('is split anew when the van has got more or less meanwhile', async () => {
    putOnVan(2);
    await use(4);
    putOnVan(3);
    await use(5);
    expect(amounts()).toEqual([
      [van, 3],
      [nowhere, 2],
    ]);
    putOnVan(0);
    await use(6);
    expect(amounts()).toEqual([[nowhere, 6]]);
  });

  it('is removed after one question, or stays as it is', async () => {
    putOnVan(3);
    await use(5);
    yesNo.mockResolvedValueOnce(false);
    await use(0);
    expect(postings()).toHaveLength(2);
    await use(0);
    expect(postings()).toEqual([]);
    expect(yesNo).toHaveBeenCalledTimes(2);
  });

  it('can be corrected by a driver, who has no van of his own', async () => {
    trial.engine.store.dispatch(new SetActiveResource('D1'));
    for (const quantity of [50, 5]) await use(quantity);
    expect(amounts()).toEqual([[nowhere, 5]]);
    await use(0);
    expect(postings()).toEqual([]);
  });

  it('is booked anew under the same number when it had gone back onto the van', async () => {
    const take = (quantity: number) => bookings.takeFromVan('', 501, quantity);
    const booked = () => postings().map(({ NR, Quantity }) => [NR, Quantity]);
    await take(2);
    yesNo.mockResolvedValueOnce(false);
    await take(0);
    expect(booked()).toEqual([[-1, 2]]);
    await take(0);
    await take(0);
    expect(booked()).toEqual([[-1, 0]]);
    expect(yesNo).toHaveBeenCalledTimes(2);
    await take(3);
    expect(booked()).toEqual([[-1, 3]]);
  });

  it('can be put back to the last piece where some of it was not from the van', async () => {
    putOnVan(3);
    await use(5);
    for (const quantity of [0, 1, 0]) await bookings.takeFromVan('', 501, quantity);
    expect(amounts()).toEqual([
      [van, 0],
      [nowhere, 0],
    ]);
  });

  it.each<[string, (quantity: number) => Promise<void>, number[][]]>([
    [
      'the list',
      (quantity) => bookings.setQuantityOnCall('', 501, quantity),
      [
        [van, 1],
        [nowhere, 3],
      ],
    ],
    ['the van', (quantity) => bookings.takeFromVan('', 501, quantity), [[van, 4]]],
  ])('is booked beside what the server has of it, from %s', async (_, set, added) => {
    putOnVan(1);
    const settled = { NR: 71, TaskNr: 17, MaterialMaster: 501, Quantity: 2, FromType: nowhere };
    trial.hold('MaterialPosting', settled);
    await set(6);
    expect(amounts()).toEqual([[nowhere, 2], ...added]);
    await set(2);
    expect(trial.record('MaterialPosting', 71)).toEqual(settled);
    expect(postings().reduce((sum, { Quantity = 0 }) => sum + Quantity, 0)).toBe(2);
  });

  // On the van, as the office knows: 3. What else was booked here, whether it is on its way, and what is left for this call.
  it.each<[string, object, boolean, number]>([
    ['less what this call has taken before', { TaskNr: 17, FromType: van }, true, 1],
    ['less what another call has taken', { TaskNr: 18, FromType: van }, true, 1],
    ['less what another call is about to take', { TaskNr: 18, FromType: van }, false, 1],
    ['with what has arrived', { OrderNr: 50, ToType: van }, true, 5],
    ['without what is only entered as arrived', { OrderNr: 50, ToType: van }, false, 3],
  ])('comes from the van as it is by now: %s', async (_, booking, isOnItsWay, left) => {
    putOnVan(3);
    trial.hold('MaterialPosting', { NR: -9, MaterialMaster: 501, Quantity: 2, ...booking });
    const item = { ws: 'MobileMaterialBooking', localChanges: { MaterialPosting: { '-9': {} } } };
    if (isOnItsWay) trial.queue.push({ index: 1, item } as unknown as QueueEntry);
    await use(9);
    const added = postings().filter(({ NR, FromType }) => NR !== -9 && FromType === van);
    expect(added.map(({ Quantity }) => Quantity)).toEqual([left]);
  });

  it('stays as a waiting request tells it, and counts', async () => {
    putOnVan(9);
    await use(3);
    const item = { ws: 'MobileMaterialBooking', localChanges: { MaterialPosting: { '-1': {} } } };
    trial.queue.push({ index: 1, item } as unknown as QueueEntry);
    bookings.setQuantity(-1, 0);
    await use(0);
    expect(amounts()).toEqual([[van, 3]]);
    await use(5);
    expect(postings().map(({ NR, Quantity }) => [NR, Quantity])).toEqual([
      [-1, 3],
      [-2, 2],
    ]);
  });
});
