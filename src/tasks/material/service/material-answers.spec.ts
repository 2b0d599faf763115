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
    void phone.start();
    await pass(seconds(3));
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
  const book = (posting: { NR: number }) =>
    phone.send('MobileMaterialBooking', phone.data.upsert('MaterialPosting', [posting]));

  it("gives an order the server's number", async () => {
    server.accept = () => ({ OrderNr: '93' });
    const order = { NR: -1, ID: '-1', MaterialMasterNr: 501, Quantity: 3, TaskID: 'C-17' };
    await phone.send('MobileMaterialOrder', phone.data.upsert('MaterialOrder', [order]));
    await pass(seconds(1));
    expect(orders()).toEqual([{ ...order, NR: 93, ID: '93' }]);
    expect(phone.alerts).toEqual([]);
  });

  it('lowers what is left of the order, never below nothing', async () => {
    phone.data.upsert('MaterialOrder', [
      { NR: 50, Remaining: 1 },
      { NR: 51, Remaining: 0.3 },
    ]);
    server.accept = () => ({ BookingNr: 71 });
    await book({ NR: -1, OrderNr: 50, Quantity: 2 } as { NR: number });
    await pass(seconds(1));
    await book({ NR: -1, OrderNr: 51, Quantity: 0.1 } as { NR: number });
    await pass(seconds(1));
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
