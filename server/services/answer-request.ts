import { isMessageName, type MessageName } from '../../src/sync/messages/message-catalogue';
import { WebServiceResultCode } from '../../src/sync/messages/web-service-result-code';
import type { User } from '../accounts/accounts';
import type { DemoWorld } from '../control/demo-world';
import type { ReceivedRequest } from '../control/request-log';
import { german, inGerman } from '../demo/german-words';
import { refuse, reply, type Reply } from '../http/reply';
import { answerBody, refusal, successPayload } from '../messages/answer-form';
import { type Message, readMessage } from '../messages/read-message';
import { readSyncRequest } from '../messages/sync-request';
import { changesFinishedCall } from '../odd/finished-calls';
import { synchronise } from '../records/synchronise';
import { mapTile } from './map-tile';
import { done, type Sender, type WebService } from './web-service';
import { webServices } from './web-services';

type Request = Pick<ReceivedRequest, 'service' | 'headers' | 'body'>;

/** A second copy of these would book twice. */
const bookedOnce: ReadonlySet<string> = new Set<MessageName>(['MobileSendTimeStamp', 'AddAttachment']);

/** What the server makes of a request when no trial has planned otherwise. */
export function answerRequest(request: Request, world: DemoWorld): Reply {
  const { service, headers, body } = request;
  if (service === 'MobileLogin') return login(readMessage(service, body), world);
  if (service === 'Ping') return ping(readMessage(service, body));

  const user = world.refusesCredentials ? undefined : world.accounts.identify(headers['authorization'] ?? '');
  if (!user) return refuse(401, 'The credential is missing or wrong.');
  if (user.isLocked) return refuse(403, 'This device is locked.');
  const language = languageOf(headers);
  const answer = answerUser(request, { user, language, world });
  return language === german ? { ...answer, content: inGerman(answer.content, body) } : answer;
}

function answerUser(request: Request, sender: Sender): Reply {
  const { service, body } = request;
  if (service === 'MobileData') return answerSync(body, sender);
  if (service === 'MobileSetGeolocation') return reply(200, {});
  if (service === 'LeafletMapProvider') return reply(200, mapTile(body));
  if (isMessageName(service)) return answerMessage(service, request, sender);
  return refuse(404, `There is no web service "${service}".`);
}

function answerMessage<Name extends MessageName>(name: Name, request: Request, sender: Sender): Reply {
  const message = readMessage(name, request.body);
  const { bookings } = sender.world;
  const earlier = bookedOnce.has(name) ? bookings.find(request) : undefined;
  if (earlier) return earlier;

  const { records } = sender.world;
  if (records.isOdd && changesFinishedCall(name, message, records)) {
    return reply(200, answerBody(name, refusal(name, WebServiceResultCode.AuftragStatusZuHoch)));
  }

  const outcome = (webServices[name] as WebService<Name> | undefined)?.(message, sender) ?? done;
  if (typeof outcome !== 'object') return reply(200, answerBody(name, refusal(name, outcome)));
  const answer = reply(200, answerBody(name, successPayload(name, outcome, records.isOdd)));
  if (bookedOnce.has(name)) bookings.add(request, answer);
  return answer;
}

function answerSync(body: string, { user, language, world }: Sender): Reply {
  const request = readSyncRequest(body);
  if (request.ResourceId !== user.id)
    return refuse(400, `MobileData/ResourceId: "${request.ResourceId}" is not the user who is logged in`);
  const view = { engineerNr: user.engineerNr, language, context: request.SyncContext };
  return reply(200, synchronise(request, view, world.records));
}

/** The text must not begin with a digit, or it reads as a result code. */
function ping(_message: Message<'Ping'>): Reply {
  return reply(200, answerBody('Ping', { PingResult: 'OK' }));
}

function login({ Username, Password }: Message<'MobileLogin'>, world: DemoWorld): Reply {
  const user = world.accounts.login(Username ?? '', Password ?? '');
  if (!user) return refuse(401, 'User or password is wrong.');
  if (user.isLocked) return refuse(403, 'This device is locked.');
  world.refusesCredentials = false;
  world.beginDay();
  if (user.failsFirstSync) world.answers.add('MobileData', { status: 500 });
  return reply(200, loginAnswer(user, world));
}

function loginAnswer(user: User, { accounts }: DemoWorld) {
  const sid = user.usesSessions ? accounts.openSession(user) : null;
  return { loginsucceeded: true, sid, authorizewithsessiononly: sid !== null };
}

const english = 10;

/** The server has its texts in German and English. */
function languageOf(headers: ReceivedRequest['headers']): number {
  return headers['x-lang'] === String(german) ? german : english;
}
