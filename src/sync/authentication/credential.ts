import { readUrl } from '../../core/utility/values/read-url';
import { toBoolean } from '../../core/utility/values/to-boolean';
import { isString } from '../../core/utility/values/type-tests';
import { type AnswerRecord } from '../transport/qv-response';

/** What proves to the server who is logged in; an empty token proves nothing. */
export interface Credential {
  /** Base64 of the resource id and the password, or the id of a session. */
  readonly token: string;
  /** The server gave a session. */
  readonly useSessions: boolean;
  /** The address of the server that accepted the login. */
  readonly serverUrl: string;
}

export const noCredential: Credential = { token: '', useSessions: false, serverUrl: '' };

/**
 * What an accepted login gives; null when the server refused it or did not answer. A session that goes on
 * comes without an id.
 */
export function credentialFrom(
  answer: AnswerRecord | null,
  basicToken: string,
  serverUrl: string,
  previous: Credential,
): Credential | null {
  if (!toBoolean(answer?.['loginsucceeded'])) return null;
  if (!toBoolean(answer?.['authorizewithsessiononly'])) {
    return { token: basicToken, useSessions: false, serverUrl };
  }
  const sessionId = answer?.['sid'];
  const token = isString(sessionId) && sessionId ? sessionId : previous.useSessions ? previous.token : '';
  return { token, useSessions: true, serverUrl };
}

/**
 * The header value for a request, or none. The credential goes to no other server than the one that accepted
 * it, and never with the calls that try out an address or log in.
 */
export function authorizationFor(requestUrl: string, credential: Credential): string | undefined {
  const { token, useSessions, serverUrl } = credential;
  if (!token || !isBelow(serverUrl, requestUrl) || isOpenService(requestUrl)) return undefined;
  return `${useSessions ? 'Bearer' : 'Basic'} ${token}`;
}

function isBelow(serverUrl: string, requestUrl: string): boolean {
  const server = readAddress(serverUrl);
  const request = readAddress(requestUrl);
  if (!server || !request || server.protocol !== request.protocol || server.host !== request.host)
    return false;
  return folderOf(request).startsWith(folderOf(server));
}

function folderOf({ pathname }: URL): string {
  return pathname.replace(/\/*$/, '/');
}

function isOpenService(requestUrl: string): boolean {
  return /\/QVS\/WS\/(Ping|MobileLogin)$/i.test(readAddress(requestUrl)?.pathname ?? '');
}

function readAddress(address: string): URL | null {
  return address ? readUrl(address, location.href) : null;
}
