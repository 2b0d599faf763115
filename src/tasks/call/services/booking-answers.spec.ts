import { ModelServer } from '../../../sync/queue/trials/model-server.fixture';
import { Phone } from '../../../sync/queue/trials/phone.fixture';
import { pass, seconds, useRealTime, useVirtualTime } from '../../../sync/queue/trials/virtual-time.fixture';
import { ANSWER_HANDLERS } from '../../../sync/answers/answer-handler';
import { BookingAnswers } from './booking-answers';

it("gives a booking the server's number", async () => {
  useVirtualTime();
  const server = new ModelServer();
  const phone = new Phone(server);
  phone.providers.push({
    provide: ANSWER_HANDLERS,
    useValue: { MobileRegisterService: async () => BookingAnswers },
  });
  void phone.start();
  await pass(seconds(3));
  server.accept = () => ({ BookingNr: 4711 });
  const booking = { NR: -3, TaskNr: 5, ActualAmount: 2 };
  await phone.send('MobileRegisterService', phone.data.upsert('SCService2Call', [booking]));
  await pass(seconds(1));
  expect(phone.data.getAllEntityItems('SCService2Call')).toEqual([{ ...booking, NR: 4711 }]);
  phone.kill();
  useRealTime();
});
