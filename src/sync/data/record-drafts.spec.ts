import { TestBed } from '@angular/core/testing';
import { DatabaseService } from '../../storage/database.service';
import { ModelServer } from '../queue/trials/model-server.fixture';
import { Phone } from '../queue/trials/phone.fixture';
import { pass, seconds, useRealTime, useVirtualTime } from '../queue/trials/virtual-time.fixture';
import { DataService } from './data.service';
import { RecordNumbers } from './record-numbers';

const booking = { NR: -1, TaskNr: 5, PlannedAmount: 2, Start: new Date(2026, 2, 5, 9) };
const about = [['Task', 5]] as const;

describe('what no request tells yet', () => {
  let server: ModelServer;
  let phone: Phone;

  beforeEach(async () => {
    useVirtualTime();
    server = new ModelServer();
    server.put('Task', 5, { Comment: 'of the office' });
    phone = new Phone(server);
    await phone.startAnew();
  });

  afterEach(() => {
    phone.kill();
    useRealTime();
  });

  /** The tables are emptied, and the stores with the application. */
  async function logOut(): Promise<void> {
    await TestBed.inject(DataService).deleteAll();
    phone.kill();
  }

  const synchronise = async () => {
    void phone.queue.forceSync();
    await pass(seconds(3));
  };
  const answer = (entities: object) =>
    TestBed.inject(DatabaseService).handleSyncResponse({ Entities: entities }, () => []);
  const bookings = () => phone.data.getAllEntityItems('SCService2Call');

  it('lies over whatever the server sends, in the tables as after a start and a logout', async () => {
    phone.data.draft('Task', [5, 99], { Comment: 'entered' });
    server.put('Task', 5, { Comment: 'newer', Status: 4 });
    await synchronise();
    expect(phone.call(5)).toMatchObject({ Comment: 'entered', Status: 4 });
    await phone.startAnew();
    expect(phone.call(5)).toMatchObject({ Comment: 'entered', Status: 4 });
    await logOut();
    await phone.startAnew();
    expect(phone.call(5)).toMatchObject({ Comment: 'entered', Status: 4 });
    // A write of other fields tells nothing of it.
    phone.data.updateAndWrite('Task', 5, { PaymentTotalAmount: 3 });
    await synchronise();
    expect(server.entities['Task'][5]).toMatchObject({ Comment: 'newer', PaymentTotalAmount: 3 });
  });

  it('is what was entered last, however it was written', async () => {
    phone.data.draft('Task', [5], { Comment: 'entered' });
    phone.data.updateAndWrite('Task', 5, { Comment: 'later' });
    await synchronise();
    await phone.startAnew();
    expect(phone.call(5)?.Comment).toBe('later');
  });

  it('is a record of this device for nobody but its owner, as soon as its call is there', async () => {
    phone.data.draftNew('SCService2Call', [booking], about);
    phone.data.update('SCService2Call', -1, { PlannedAmount: 3 });
    const { Task } = server.entities;
    server.entities['Task'] = {};
    await logOut();
    await phone.startAnew();
    expect(bookings()).toEqual([]);
    expect(phone.data.nextTemporaryId('SCService2Call')).toBe(-2);
    server.entities['Task'] = Task;
    await synchronise();
    expect(bookings()).toEqual([{ ...booking, PlannedAmount: 3 }]);

    await logOut();
    phone.technician = 'R18';
    await phone.startAnew();
    expect([phone.call(5)?.Nr, bookings()]).toEqual([5, []]);
    await logOut();
    phone.technician = 'R17';
    await phone.startAnew();
    expect(bookings()).toHaveLength(1);
  });

  it('goes with its call when the office takes that away, and doesn’t come back with it', async () => {
    const planned = { NR: 70, TaskNr: 5, ServiceNr: 3, DurationSeconds: 0 };
    void answer({ Task: { items: [{ Nr: 6 }] }, SCService2Call: { items: [planned] } });
    await pass(seconds(1));
    phone.data.draftNew('SCService2Call', [booking, { ...booking, NR: -2 }], about);
    phone.data.draftNew('SCService2Call', [{ ...booking, NR: -3, TaskNr: 6 }], [['Task', 6]]);
    phone.data.draft('SCService2Call', [70], { DurationSeconds: 900 });
    phone.data.delete('SCService2Call', [-1]);
    await pass(seconds(1));
    await phone.startAnew();
    expect(bookings().map(({ NR }) => NR)).toEqual([70, -2, -3]);
    void answer({ Task: { deletedKeys: [5] } });
    await pass(seconds(1));
    void answer({ Task: { items: [{ Nr: 5 }] }, SCService2Call: { items: [planned] } });
    await pass(seconds(1));
    expect(bookings()).toMatchObject([planned, { NR: -3 }]);
    await phone.startAnew();
    expect(bookings()).toMatchObject([planned, { NR: -3 }]);
  });

  it('moves to the line that the office has put in the place of a planned service', async () => {
    const planned = { TaskNr: 5, ServiceNr: 3, PlannedAmount: 1 };
    void answer({ SCService2Call: { items: [{ NR: 70, ...planned }] } });
    await pass(seconds(1));
    phone.data.draft('SCService2Call', [70], { DurationSeconds: 900 });
    for (const NR of [71, 72]) {
      void answer({ SCService2Call: { deletedKeys: [NR - 1], items: [{ NR, ...planned }] } });
      await pass(seconds(1));
    }
    expect(bookings()).toMatchObject([{ NR: 72, DurationSeconds: 900 }]);
    // A timer that was started on the first line goes on.
    expect(TestBed.inject(RecordNumbers).current('SCService2Call', 70)).toBe(72);
    await phone.startAnew();
    expect(bookings()).toMatchObject([{ NR: 72, DurationSeconds: 900 }]);
  });

  it('is handed over to a request with all that it tells, whenever the application ends', async () => {
    server.decideFate = () => 'offline';
    phone.data.draftNew('SCService2Call', [booking], about);
    phone.data.draft('Task', [5], { Comment: 'entered', Info: 'too' });
    const told = { SCService2Call: { '-1': {} }, Task: { 5: { Comment: 'entered' } } };
    void phone.send('MobileRegisterService', told);
    await pass(0);
    await phone.startAnew();
    expect([bookings(), phone.queue.requests.length]).toEqual([[booking], 1]);
    expect(phone.disk.read('drafts')).toMatchObject([{ draft: { value: { fields: { Info: 'too' } } } }]);
    await logOut();
    server.decideFate = () => 0;
    await phone.startAnew();
    expect([bookings(), phone.call(5)]).toMatchObject([[], { Comment: 'of the office', Info: 'too' }]);
  });
});
