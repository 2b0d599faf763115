import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { MobileMaterialBookingRequest } from '../messages/material/mobile-material-booking';
import { MobileRegisterServiceRequest } from '../messages/calls/mobile-register-service';
import { RequestService } from './request.service';
import { ModelServer } from './trials/model-server.fixture';
import { Phone } from './trials/phone.fixture';
import { pass, seconds, useRealTime, useVirtualTime } from './trials/virtual-time.fixture';

const translationChanged = new BehaviorSubject('en');
let server: ModelServer;
let phone: Phone;
let requests: RequestService;

beforeEach(async () => {
  useVirtualTime();
  server = new ModelServer();
  phone = new Phone(server);
  phone.providers.push({ provide: LocalizationService, useValue: { translationChanged } });
  await phone.startAnew();
  server.received.length = 0;
  requests = TestBed.inject(RequestService);
});

afterEach(() => {
  phone.kill();
  useRealTime();
});

it('queues what belongs together in one go', async () => {
  const bookings = ['A', 'B', 'C'].map((MaterialID) => ({
    request: new MobileMaterialBookingRequest({ MaterialID, Quantity: 1 }),
  }));
  await requests.addRequests(bookings);
  expect(phone.disk.read('requests').map(({ index }) => index)).toEqual([1, 2, 3]);
  await pass(seconds(5));
  expect(server.received.map(({ body }) => /<MaterialID>(.)/.exec(body)?.[1]).join('')).toBe('ABC');
});

it('sends an immediate request beside the queue and gives its typed answer', async () => {
  server.next('Slow', { after: seconds(30) });
  await phone.send('Slow');
  await pass(seconds(1));
  server.accept = ({ ws }) => (ws === 'Slow' ? {} : { BookingNr: '4711' });
  const answer = requests.executeRequest(new MobileRegisterServiceRequest({ CallNr: 5 }));
  await pass(seconds(1));
  expect(server.arrived).toEqual(['Slow 1', 'MobileRegisterService']);
  expect(await answer).toMatchObject({ meta: { success: true }, response: { BookingNr: 4711 } });
  expect(phone.answers).toEqual([]);
});

it('asks the server for its texts in a new language', async () => {
  translationChanged.next('de');
  await pass(seconds(1));
  expect(server.arrived).toEqual(['MobileData']);
});
