/*
 * Checks the two pure functions behind the login: which addresses get the credential, and what an
 * answer of the server turns into. The tables share one server address and two credentials, one
 * with a password token and one with a session.
 */
import { authorizationFor, type Credential, credentialFrom, noCredential } from './credential';

const serverUrl = 'https://server.example/app';
const basic: Credential = { token: 'dG9rZW4=', useSessions: false, serverUrl };
const session: Credential = { token: 'S1', useSessions: true, serverUrl };

describe('authorizationFor', () => {
  it.each([
    ['the server itself', 'https://server.example/app', true],
    ['a web service', 'https://server.example/app/QVS/WS/MobileData', true],
    ['an upload', 'https://server.example/app//upload/a.txt', true],
    ['the same server written otherwise', 'HTTPS://Server.Example:443/app/QVS/WS/Break', true],
    ['a ping', 'https://server.example/app/QVS/WS/Ping', false],
    ['a login', 'https://server.example/app/QVS/WS/MobileLogin', false],
    ['an address that only begins alike', 'https://server.example/app2/QVS/WS/MobileData', false],
    ['a host that only begins alike', 'https://server.example.net/app/QVS/WS/MobileData', false],
    ['a way out of the folder', 'https://server.example/app/../other', false],
    ['another port', 'https://server.example:8443/app/QVS/WS/MobileData', false],
    ['the same host without encryption', 'http://server.example/app/QVS/WS/MobileData', false],
    ['no address', '', false],
  ])('for %s', (_case, url, isDue) => {
    // Paths are compared with a closing slash: "/app" becomes "/app/" and matches itself, while
    // "/app2/" does not begin with it. Parsing comes first, so "/app/../other" counts as "/other",
    // and the default port 443 and capitals in the host make no difference.
    expect(authorizationFor(url, basic)).toBe(isDue ? 'Basic dG9rZW4=' : undefined);
  });

  it('names a session, and gives nothing without a token', () => {
    expect(authorizationFor(serverUrl, session)).toBe('Bearer S1');
    expect(authorizationFor(serverUrl, { ...session, token: '' })).toBeUndefined();
  });
});

describe('credentialFrom', () => {
  const accepted = { loginsucceeded: true, authorizewithsessiononly: false, sid: '' };
  // The id stays empty here, as in the answer to a session that goes on.
  const withSession = { ...accepted, authorizewithsessiononly: true };
  it.each([
    ['no answer', null, session, null],
    ['a refusal', { ...accepted, loginsucceeded: false }, session, null],
    ['a refusal as text', { ...accepted, loginsucceeded: 'false' }, session, null],
    ['an accepted password', accepted, noCredential, basic],
    ['a new session', { ...withSession, sid: 'S1' }, basic, session],
    ['a session that goes on', withSession, session, session],
    ['a session without an id', withSession, basic, { ...session, token: '' }],
  ])('reads %s', (_case, answer, previous, credential) => {
    // With an empty id the previous credential decides: a session keeps S1, but a password token
    // is no session id, so the token ends up empty.
    expect(credentialFrom(answer, basic.token, serverUrl, previous)).toEqual(credential);
  });
});
