import { TestBed } from '@angular/core/testing';
import type { MaterialPosting } from '../../../core/entities/entity-types';
import { DataService } from '../../../sync/data/data.service';
import { ModelServer } from '../../../sync/queue/trials/model-server.fixture';
import { Phone } from '../../../sync/queue/trials/phone.fixture';
import {
  minutes,
  pass,
  seconds,
  useRealTime,
  useVirtualTime,
} from '../../../sync/queue/trials/virtual-time.fixture';
import { ANSWER_HANDLERS } from '../../../sync/answers/answer-handler';
import { MaterialAnswers } from './material-answers';

describe('The answer to material', () => {
  let server: ModelServer;
  let phone: Phone;

  beforeEach(async () => {
    useVirtualTime();
    server = new ModelServer();
    phone = new Phone(server);
    const load = async () => MaterialAnswers;
    const useValue = { MobileMaterialOrder: load, MobileMaterialBooking: load };
    phone.providers.push({ provide: ANSWER_HANDLERS, useValue });
    await phone.startAnew();
    phone.data.upsert('MaterialMaster', [
      { NR: 501, ID: 'M-501', Name: 'Cable' },
      { NR: 503, ID: 'M-503', Name: '' },
    ]);
  });

  afterEach(() => {
    phone.kill();
    useRealTime();
  });

  const orders = () => phone.data.getAllEntityItems('MaterialOrder');
  const postings = () => phone.data.getAllEntityItems('MaterialPosting');
  const book = (posting: MaterialPosting) =>
    phone.send('MobileMaterialBooking', phone.data.upsert('MaterialPosting', [posting]));

  it("gives an order the server's number", async () => {
    server.accept = () => ({ OrderNr: '93' });
    const order = { NR: -1, ID: '-1', MaterialMasterNr: 501, Quantity: 3, TaskID: 'C-17' };
    await phone.send('MobileMaterialOrder', phone.data.upsert('MaterialOrder', [order]));
    await pass(seconds(1));
    expect(orders()).toEqual([{ ...order, NR: 93, ID: '93' }]);
    expect(phone.alerts).toEqual([]);
  });

  it('takes what was booked off the order, never below nothing, or off the van, before the office tells of it', async () => {
    phone.data.upsert('MaterialOrder', [
      { NR: 50, Remaining: 1 },
      { NR: 51, Remaining: 0.3 },
    ]);
    phone.data.upsert('Engineer', [{ Nr: 5, Id: 'R17' }]);
    phone.data.upsert('MaterialStock', [{ NR: 1, MaterialMasterNr: 501, Typ: 1, TypNr: 5, Quantity: 3 }]);
    const left: unknown[] = [];
    for (const [OrderNr, Quantity, move] of [
      [50, 2, { ToType: 1 }],
      [51, 0.1, { ToType: 1 }],
      [0, 0.1, { FromType: 1 }],
    ] as const) {
      server.accept = () => ({ BookingNr: 71 + left.length });
      await book({ NR: -1, MaterialMaster: 501, OrderNr, Quantity, ...move });
      await pass(seconds(1));
      left.push(phone.data.getById('MaterialStock', 1)?.Quantity);
    }
    expect(left).toEqual([3, 3, 2.9]);
    expect(orders().map(({ Remaining }) => Remaining)).toEqual([0, 0.2]);
  });

  it.each([
    ['MobileMaterialOrder', 14, 501, 'Cable', 'material_order_failure_amount_invalid'],
    ['MobileMaterialOrder', { status: 500 }, 503, 'M-503', 'material_order_failure_create_order_failed'],
    ['MobileMaterialBooking', 22, 501, 'Cable', 'material_booking_failure_quantity_exceeds_stock_quantity'],
    ['MobileMaterialBooking', 4, 501, 'Cable', 'material_booking_failure_create_booking_failed'],
  ])('to %s that fails with %j names material and amount once', async (ws, fate, nr, name, reason) => {
    server.next(ws, fate);
    const isOrder = ws === 'MobileMaterialOrder';
    const entityName = isOrder ? 'MaterialOrder' : 'MaterialPosting';
    const record = { NR: -1, [isOrder ? 'MaterialMasterNr' : 'MaterialMaster']: nr, Quantity: 3 };
    await phone.send(ws, phone.data.upsert(entityName, [record]));
    await pass(minutes(2));
    const key = isOrder ? 'material_order_error_listitem' : 'material_booking_error_listitem';
    expect(phone.alerts).toEqual([{ message: { key, Material: name, Amount: '3', Error: reason } }]);
    expect([...orders(), ...postings()]).toEqual([]);
  });

  it('takes a booking for the one that the server has made of it when only the answer was lost', async () => {
    const used = { MaterialMaster: 501, TaskNr: 17, Quantity: 3 };
    // Of the last visit.
    server.entities['MaterialPosting'] = {
      60: { NR: 60, ...used, ModifDate: new Date(2024, 0, 1).toISOString() },
    };
    void TestBed.inject(DataService).registerEntities(['MaterialPosting']);
    await pass(seconds(5));
    let number = 70;
    server.accept = ({ ws }) => {
      if (ws !== 'MobileMaterialBooking') return;
      server.put('MaterialPosting', ++number, { ...used, ModifDate: new Date().toISOString() });
      return { BookingNr: number };
    };
    server.next('MobileMaterialBooking', 'answerLost', 'lost');
    for (const NR of [-1, -2]) void book({ NR, ...used, ModifDate: new Date() });
    await pass(minutes(3));
    expect(postings().map(({ NR }) => NR)).toEqual([60, 71]);
    expect(phone.alerts).toHaveLength(1);
  });

  it('brings each of two orders that say the same to the office, or tells of it, wherever the application ends', async () => {
    const cable = { MaterialMasterNr: 501, Quantity: 3 };
    server.entities['MaterialOrder'] = {};
    let number = 70;
    server.accept = ({ ws }) => {
      if (ws !== 'MobileMaterialOrder') return;
      server.put('MaterialOrder', ++number, { ...cable, ModifDate: new Date().toISOString() });
      return { OrderNr: number };
    };
    let [steps, hasDied] = [0, true];
    while (hasDied) {
      const known = number - 70 + phone.alerts.length;
      void TestBed.inject(DataService).registerEntities(['MaterialOrder']);
      server.decideFate = () => 'offline';
      for (const NR of [-1, -2])
        void phone.send(
          'MobileMaterialOrder',
          phone.data.upsert('MaterialOrder', [{ NR, ...cable, ModifDate: new Date() }]),
        );
      await pass(seconds(5));
      server.decideFate = () => 0;
      phone.queue.proceedQueueIfNecessary();
      phone.killAfterSteps(++steps);
      await pass(seconds(5));
      hasDied = !phone.isRunning;
      if (hasDied) await phone.startAnew();
      await pass(minutes(1));
      expect(number - 70 + phone.alerts.length - known, `died after step ${steps}`).toBe(2);
      expect(orders().map(({ NR }) => NR)).toEqual(Object.keys(server.entities['MaterialOrder']).map(Number));
    }
    expect(steps).toBeGreaterThan(15);
  });

  it('lets two of three bookings stand when the second is refused', async () => {
    let number = 70;
    server.next('MobileMaterialBooking', 0, 22);
    server.accept = () => ({ BookingNr: ++number });
    for (const NR of [-1, -2, -3]) void book({ NR });
    await pass(seconds(10));
    expect(postings().map(({ NR }) => NR)).toEqual([71, 72]);
    expect(phone.alerts).toHaveLength(1);
  });
});
