/*
 * Takes a device's request from path to answer. It names the service, logs the request, fetches
 * the answer planned for it, lets the service work, and only then waits, cuts the connection or
 * sends. Because the work comes before the delay and the cut, a request can change the world
 * although the device gets no answer. The log entry is made first and completed later under its
 * number.
 */
import type { IncomingHttpHeaders, ServerResponse } from 'node:http';
import { isMessageName } from '../../src/sync/messages/message-catalogue';
import type { DemoWorld } from '../control/demo-world';
import { type PlannedAnswer, takesEffect } from '../control/planned-answers';
import type { ReceivedRequest } from '../control/request-log';
import { contentText, refuse, reply, type Reply, send } from '../http/reply';
import { answerBody, type Payload, refusal } from '../messages/answer-form';
import { FormatError } from '../messages/format-error';
import { isRecord } from '../messages/json-values';
import { answerOutOfOrder } from '../odd/answer-out-of-order';
import { answerRequest } from './answer-request';
import { keepUpload } from './keep-upload';

interface DeviceRequest {
  readonly method: string;
  readonly path: string;
  readonly body: string;
  readonly headers: IncomingHttpHeaders;
}

/** Answers what a device asks, the way a trial has planned it or else by the server's own lights. */
export async function answerDevice(
  { method, path, body, headers }: DeviceRequest,
  world: DemoWorld,
  response: ServerResponse,
  responseHeaders: Record<string, string>,
): Promise<void> {
  const service = serviceOf(method, path);
  // An unknown path ends here, before the log and the planned answers, so it uses up no plan.
  if (!service) return send(response, refuse(404, `${method} ${path} leads nowhere.`), responseHeaders);

  const { received, answers } = world;
  const request = received.add({ service, headers: tellingHeaders(headers), body });
  const plan = answers.take(service, body) ?? {};
  const { answer, problem } = work(request, plan, world);
  // Noted before the wait and the cut, so that the problem is on record even when the answer is
  // not sent.
  if (problem) received.complete(request.nr, { problem });
  if (plan.delay) await new Promise((resolve) => setTimeout(resolve, plan.delay));

  if (plan.connection === 'cut') return void response.destroy();
  // The response stays open with nothing written, so the device has to run into its own time
  // limit. As with a cut, the log gets no answer for this request.
  if (plan.connection === 'silent') return;
  received.complete(request.nr, { answer: { status: answer.status, body: contentText(answer) } });
  send(response, answer, responseHeaders);
}

/**
 * A POST to /QVS/WS/Call gives "Call", a PUT to /upload/a.json gives "upload/a.json". The anchors
 * refuse any further path segment, and other methods give undefined.
 */
function serviceOf(method: string, path: string): string | undefined {
  if (method === 'POST') return /^\/QVS\/WS\/(\w+)$/.exec(path)?.[1];
  return method === 'PUT' ? /^\/(upload\/[^/]+)$/.exec(path)?.[1] : undefined;
}

/** Those that the protocol speaks of; the rest is the browser's business. */
function tellingHeaders(headers: IncomingHttpHeaders): Record<string, string> {
  const telling = Object.entries(headers).filter(([name]) =>
    /^(x-.+|authorization|accept|content-type)$/.test(name),
  );
  return Object.fromEntries(telling.map(([name, value]) => [name, String(value)]));
}

function work(
  request: ReceivedRequest,
  plan: PlannedAnswer,
  world: DemoWorld,
): { readonly answer: Reply; readonly problem?: string } {
  // An answer from here replaces everything else: the service does not run, and the plan, though
  // already taken, changes nothing.
  const failure = world.records.isOdd && answerOutOfOrder(Date.now());
  if (failure) return { answer: failure };
  try {
    const own = takesEffect(plan) ? ownAnswer(request, world) : refusedAnswer(request.service, plan);
    return { answer: changeAnswer(own, request.service, plan) };
  } catch (error) {
    // Only a malformed message becomes a 400, and then without the plan's changes; any other error
    // goes up to the caller.
    if (!(error instanceof FormatError)) throw error;
    return { answer: refuse(400, error.message), problem: error.message };
  }
}

function ownAnswer(request: ReceivedRequest, world: DemoWorld): Reply {
  return request.service.startsWith('upload/') ? keepUpload(request) : answerRequest(request, world);
}

/**
 * The result of the plan, or 0, is put in the form that the message's answer has. Uploads are no
 * messages and get an empty object.
 */
function refusedAnswer(service: string, { result = 0 }: PlannedAnswer): Reply {
  return reply(200, isMessageName(service) ? answerBody(service, refusal(service, result)) : {});
}

/**
 * A planned body replaces the content whole and wins over planned fields; fields are laid over the
 * service's own answer. Without either, only the status can differ.
 */
function changeAnswer(own: Reply, service: string, { status, fields, body }: PlannedAnswer): Reply {
  const content =
    body ?? (fields && isRecord(own.content) ? layOver(own.content, service, fields) : own.content);
  return { ...own, status: status ?? own.status, content };
}

/**
 * Planned fields must land inside the wrapper if there is one: { CallResponse: { QVID: 7 } } with
 * QVID 9 becomes { CallResponse: { QVID: 9 } }. Without a wrapper they go to the top level.
 */
function layOver(content: Payload, service: string, fields: Payload): Payload {
  const wrapper = `${service}Response`;
  const wrapped = content[wrapper];
  return isRecord(wrapped) ? { [wrapper]: { ...wrapped, ...fields } } : { ...content, ...fields };
}
