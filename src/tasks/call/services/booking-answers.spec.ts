import { ModelServer } from '../../../sync/queue/trials/model-server.fixture';
import { Phone } from '../../../sync/queue/trials/phone.fixture';
import {
  minutes,
  pass,
  seconds,
  useRealTime,
  useVirtualTime,
} from '../../../sync/queue/trials/virtual-time.fixture';
import { TestBed } from '@angular/core/testing';
import { ANSWER_HANDLERS } from '../../../sync/answers/answer-handler';
import { UnsentBookingsService } from './bookings/unsent-bookings.service';
import { BookingAnswers } from './booking-answers';

const booking = { NR: -3, TaskNr: 5, ActualAmount: 2 };

let server: ModelServer;
let phone: Phone;

beforeEach(async () => {
  useVirtualTime();
  server = new ModelServer();
  phone = new Phone(server);
  phone.providers.push({
    provide: ANSWER_HANDLERS,
    useValue: { MobileRegisterService: async () => BookingAnswers },
  });
  await phone.startAnew();
});

afterEach(() => {
  phone.kill();
  useRealTime();
});

const book = () => phone.send('MobileRegisterService', phone.data.upsert('SCService2Call', [booking]));

it("gives a booking the server's number", async () => {
  server.accept = () => ({ BookingNr: 4711 });
  await book();
  await pass(seconds(1));
  expect(phone.data.getAllEntityItems('SCService2Call')).toEqual([{ ...booking, NR: 4711 }]);
});

it('keeps what is entered in a dialog that was open when the number came', async () => {
  server.accept = () => ({ BookingNr: 4711 });
  await book();
  await pass(seconds(1));
  TestBed.inject(UnsentBookingsService).change(-3, { DurationSeconds: 600 });
  expect(phone.data.getAllEntityItems('SCService2Call')).toEqual([
    { ...booking, NR: 4711, DurationSeconds: 600 },
  ]);
});

it('keeps the newer amount that still waits, whatever a synchronisation brings before it', async () => {
  server.accept = ({ body }) => {
    if (body === 'newer') return 77;
    server.put('SCService2Call', 4711, { TaskNr: 5, PlannedAmount: 2 });
    return { BookingNr: 4711 };
  };
  await book();
  const newer = phone.data.update('SCService2Call', -3, { PlannedAmount: 5 });
  await phone.send('MobileRegisterService', newer, { body: 'newer' });
  await pass(seconds(10));
  expect(phone.data.getById('SCService2Call', 4711)?.PlannedAmount).toBe(5);
  // Once the server has refused it for good, its own amount counts again.
  await pass(minutes(5));
  expect(phone.data.getById('SCService2Call', 4711)?.PlannedAmount).toBe(2);
});

it('takes a booking off the call that the server refuses for good', async () => {
  server.accept = () => 77;
  await book();
  await pass(seconds(10));
  expect(phone.data.getAllEntityItems('SCService2Call')).toEqual([booking]);
  await pass(minutes(5));
  expect(phone.data.getAllEntityItems('SCService2Call')).toEqual([]);
  expect(phone.disk.read('SCService2Call')).toEqual([]);
});
