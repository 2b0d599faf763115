import { stringifyValue } from '../../core/utility/records/json';
import { parseIntOrNull } from '../../core/utility/values/numbers';
import { isPlainObject, isString } from '../../core/utility/values/type-tests';

export type AnswerRecord = Readonly<Record<string, unknown>>;

/** What became of one call to the server. */
export interface QVResponse {
  /** HTTP 200, a record as body, no fault and the result code 0. */
  readonly success: boolean;
  /** The server's result code: 0 is done, -1 none came. */
  readonly result: number;
  /** The payload, without its wrapper. */
  readonly response: AnswerRecord | null;
  /** 0 when no answer came. */
  readonly httpStatus: number;
  readonly info: string;
  /** The text of the fault or of the failed call. */
  readonly error?: string;
  /** The server itself has said no by a fault. */
  readonly isFault?: true;
  /** A long answer of many records, as it came: reading it here would hold up the screen. */
  readonly text?: string;
}

const noAnswer: QVResponse = { success: false, result: -1, response: null, httpStatus: 0, info: '' };

export function failedCall(error: string, httpStatus: number): QVResponse {
  return { ...noAnswer, httpStatus, error };
}

/** The login is missing or the device is locked. */
export function isBeforeLogin({ httpStatus }: QVResponse): boolean {
  return httpStatus === 401 || httpStatus === 403;
}

/** Without network, or before the login, nothing is said about what was asked. */
export function isAnswered(response: QVResponse): boolean {
  return response.httpStatus !== 0 && !isBeforeLogin(response);
}

/** What a gateway says that doesn't reach the server, or a network that wants a login of its own. */
const statusesOnTheWay: readonly number[] = [0, 502, 503, 504, 511];

/** Neither silence, nor a gateway's excuse, nor a page of somebody else's network. */
export function isFromServer({ success, httpStatus, response, isFault }: QVResponse): boolean {
  if (httpStatus === 200) return success || response !== null || isFault === true;
  return !statusesOnTheWay.includes(httpStatus);
}

/** An answer too long for a refusal or a fault. */
export function unreadAnswer(text: string): QVResponse {
  return { ...noAnswer, success: true, result: 0, httpStatus: 200, text };
}

/** Reads an answer of the status 200 to 299 to the web service `ws`. */
export function readAnswer(ws: string, httpStatus: number, body: unknown): QVResponse {
  const answer = { ...noAnswer, httpStatus };
  const fault = memberAt(body, 'Fault', 'detail', 'ns0:MT_Error', 'description');
  if (isString(fault)) return { ...answer, error: fault, isFault: true };
  const payload = memberAt(body, 'soap:Envelope', 'soap:Body') ?? body;
  if (httpStatus !== 200 || !isPlainObject(payload)) return answer;
  return { ...answer, ...readPayload(ws, payload) };
}

function readPayload(ws: string, payload: AnswerRecord): Partial<QVResponse> {
  const wrapper = `${ws}Response`;
  if (Object.hasOwn(payload, wrapper)) return readWrapped(payload[wrapper], `${ws}Result`);
  const fault = faultOf(payload);
  if (fault !== undefined) return { error: faultText(fault), isFault: true };
  if (Object.hasOwn(payload, 'Result') && Object.hasOwn(payload, 'Info')) {
    return { ...outcome(payload, 'Result'), info: stringifyValue(payload['Info']) };
  }
  return { success: true, result: 0, response: payload };
}

function readWrapped(wrapped: unknown, resultMember: string): Partial<QVResponse> {
  return isPlainObject(wrapped) ? outcome(wrapped, resultMember) : {};
}

function outcome(response: AnswerRecord, resultMember: string): Partial<QVResponse> {
  const result = Object.hasOwn(response, resultMember) ? (parseIntOrNull(response[resultMember]) ?? 0) : -1;
  return { success: result === 0, result, response };
}

/** A SOAP fault stands where the wrapper would, under whatever prefix the server gives it. */
function faultOf(payload: AnswerRecord): unknown {
  const name = Object.keys(payload).find((member) => /^([\w-]+:)?Fault$/.test(member));
  return name && payload[name];
}

function faultText(fault: unknown): string {
  return stringifyValue(memberAt(fault, 'faultstring') ?? fault);
}

function memberAt(value: unknown, ...path: string[]): unknown {
  return path.reduce((at: unknown, name) => (isPlainObject(at) ? at[name] : undefined), value);
}
