import { DefaultInterruption } from '../../../core/entities/default-records';
import { ANSWER_HANDLERS } from '../../../sync/answers/answer-handler';
import { ModelServer } from '../../../sync/queue/trials/model-server.fixture';
import { Phone } from '../../../sync/queue/trials/phone.fixture';
import {
  minutes,
  pass,
  seconds,
  useRealTime,
  useVirtualTime,
} from '../../../sync/queue/trials/virtual-time.fixture';
import { ShortAbsenceAnswers } from './short-absence-answers';

let server: ModelServer;
let phone: Phone;

const texts = () =>
  Object.fromEntries(phone.data.getAllEntityItems('Interruption').map(({ NR, Text }) => [NR, Text]));
const enter = (NR: number, Text: string) =>
  phone.send('Break', phone.data.upsert('Interruption', [{ ...DefaultInterruption, NR, Text }]));

beforeEach(async () => {
  useVirtualTime();
  server = new ModelServer();
  phone = new Phone(server);
  const useValue = { Break: async () => ShortAbsenceAnswers };
  phone.providers.push({ provide: ANSWER_HANDLERS, useValue });
  await phone.startAnew();
});
afterEach(() => {
  phone.kill();
  useRealTime();
});

it('gives the right one the number of the server', async () => {
  let last = 4710;
  server.accept = () => ({ Nr: ++last });
  await enter(-1, 'Bank');
  await enter(-2, 'Post');
  expect(texts()).toEqual({ '-1': 'Bank', '-2': 'Post' });
  await pass(seconds(2));
  expect(texts()).toEqual({ 4711: 'Bank', 4712: 'Post' });
});

it('tells the office under that number what was changed before there was one', async () => {
  server.accept = () => ({ Nr: 4711 });
  await enter(-1, 'Bank');
  const body = '<Break><FunctionCode>2</FunctionCode><Nr>-1</Nr><Type>-1</Type></Break>';
  await phone.send('Break', phone.data.update('Interruption', -1, { Text: 'Post' }), { body });
  await pass(seconds(5));
  const [, change] = server.received.filter(({ ws }) => ws === 'Break');
  expect(change.body).toBe(body.replace('<Nr>-1<', '<Nr>4711<'));
  expect(texts()).toEqual({ 4711: 'Post' });
});

it('tells the office of which one the technician has deleted before there was a number', async () => {
  server.accept = () => ({ Nr: 4711 });
  await enter(-1, 'Bank');
  await phone.send('Break', phone.data.delete('Interruption', [-1]), { body: '<Nr>-1</Nr>' });
  await pass(seconds(5));
  const [, deletion] = server.received.filter(({ ws }) => ws === 'Break');
  expect([deletion.body, texts()]).toEqual(['<Nr>4711</Nr>', {}]);
});

it('keeps what the office has made of one whose first answer was lost', async () => {
  server.next('Break', 'answerLost');
  server.accept = () => ({ Nr: 4711 });
  const entered = { ...DefaultInterruption, NR: -1, ID: '5c1f', State: 5 };
  await phone.send('Break', phone.data.upsert('Interruption', [entered]));
  await phone.send('Break', phone.data.update('Interruption', -1, { Text: 'Bank' }), { body: '<Nr>-1</Nr>' });
  await pass(seconds(30));
  const planned = { ...entered, NR: 4711, State: 2, TourId: 7 };
  phone.data.upsert('Interruption', [planned]);
  await pass(minutes(5));
  expect(phone.data.getAllEntityItems('Interruption')).toEqual([{ ...planned, Text: 'Bank' }]);
  // What he has reported of it since arrives, too.
  expect(server.received.filter(({ ws }) => ws === 'Break').at(-1)?.body).toBe('<Nr>4711</Nr>');
});

it('takes back what the server will not have, says so, and goes on', async () => {
  server.decideFate = ({ ws, body }) => (ws === 'Break' && body === 'bad' ? 11000 : 0);
  const changes = phone.data.upsert('Interruption', [{ ...DefaultInterruption, NR: -1 }]);
  await phone.send('Break', changes, { body: 'bad' });
  await phone.send('MobileSendTimeStamp');
  await pass(minutes(5));
  expect([texts(), phone.alerts]).toEqual([{}, [{ message: 'interday_absence_failure_upsert_failed' }]]);
  expect(server.arrived.join()).toContain('MobileSendTimeStamp');
});
