/*
 * Runs AuthService together with the real interceptor and SoapRequestService against a Device
 * fixture, and reads the outcome from the requests that leave. A second start on the same device
 * plays a restart: the services are new, while what the device has stored stays. The helpers at
 * the end log in and fetch the Authorization header of a request, so most tests are a sequence of
 * logins, restarts and calls.
 */
import { HttpClient, HttpContext } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngxs/store';
import { SetServerUrl } from '../../state/app/app.actions';
import { SoapRequestService } from '../transport/soap-request.service';
import { Device, requestTo, startOn } from '../transport/server-access.fixture';
import { authHeaderInterceptor, SKIP_AUTH_HEADERS } from './auth-header.interceptor';
import { AuthService } from './auth.service';

const baseUrl = 'https://server.example/app';
const accepted = { loginsucceeded: true, sid: '', authorizewithsessiononly: false };

/**
 * Shared with the tests, because start(device) has to get the same object again to find what was
 * stored before.
 */
let device: Device;
beforeEach(() => start((device = new Device())));

describe('the credential', () => {
  it('goes with the next request, also after a restart, and stands nowhere in the open', async () => {
    expect(await logIn('pä:ss', accepted)).toEqual({ success: true, httpStatus: 200 });
    // Base64 of the UTF-8 bytes of "R17:pä:ss": the umlaut takes two bytes, and the second colon
    // simply belongs to the password.
    expect(await authorizationOf('MobileData')).toBe('Basic UjE3OnDDpDpzcw==');
    start(device);
    expect(await authorizationOf('MobileData')).toBe('Basic UjE3OnDDpDpzcw==');
    // Log, state and key-value storage are searched as one text, for the encoded credential as
    // well as for the plain password.
    const inTheOpen = JSON.stringify([device.log, TestBed.inject(Store).snapshot(), { ...localStorage }]);
    expect(inTheOpen).not.toMatch(/UjE3OnDDpDpzcw|pä:ss/);
  });

  it('is a session when the server wants one, and then outlives a new password', async () => {
    await logIn('old', { ...accepted, authorizewithsessiononly: true, sid: 'S1' });
    // With a session changePassword leaves the token alone, so S1 is still there after the restart
    // and the new password appears nowhere.
    await TestBed.inject(AuthService).changePassword({ resourceId: 'R17', auth: 'new' });
    start(device);
    expect(await authorizationOf('MobileData')).toBe('Bearer S1');
  });

  it('changes with the password', async () => {
    await logIn('old', accepted);
    await TestBed.inject(AuthService).changePassword({ resourceId: 'R17', auth: 'pä:ss' });
    // The same value as after a login with this password, since both ways build the token from the
    // resource id and the password.
    expect(await authorizationOf('MobileData')).toBe('Basic UjE3OnDDpDpzcw==');
  });

  it('stays away from another address and from the calls that try one out', async () => {
    await logIn('secret', accepted);
    // Both go to the very server that accepted the login; the name of the service alone keeps the
    // credential back.
    expect(await authorizationOf('Ping')).toBeNull();
    expect(await authorizationOf('MobileLogin')).toBeNull();
    expect(await authorizationOf('MobileData', 'https://typed.example')).toBeNull();
    // Now the typed address is the one in use and getHeaders takes it by default, but the
    // credential stays bound to the address that it was accepted at.
    TestBed.inject(Store).dispatch(new SetServerUrl('https://typed.example'));
    expect(await TestBed.inject(AuthService).getHeaders()).not.toHaveProperty('Authorization');
  });

  it('is gone after a failed login', async () => {
    await logIn('secret', accepted);
    expect(await logIn('wrong', null, 401)).toEqual({ success: false, httpStatus: 401 });
    expect(await TestBed.inject(AuthService).isAuthorized()).toBe(false);
    // The failed login has also overwritten the stored credential, so the restart must not bring
    // the earlier one back.
    start(device);
    expect(await authorizationOf('MobileData')).toBeNull();
  });

  it('is not called wrong by the page of a wireless network', async () => {
    // Status 200 without a usable answer is reported as 0, so that the caller does not take it for
    // a refusal by the server.
    expect(await logIn('secret', '<html>Welcome</html>')).toEqual({ success: false, httpStatus: 0 });
  });

  it('of a device from before the address was kept belongs to the address in use', async () => {
    // No address is among these rows, so the one in the app settings is taken. The second start is
    // needed because the service reads the rows just once, when it is created.
    device.settings.set('token', { token: 'T1' }).set('useSessions', { useSessions: 'true' });
    start(device);
    expect(await authorizationOf('MobileData')).toBe('Bearer T1');
  });

  it('that cannot be read leaves the way to a new login open', async () => {
    // The error is caught and logged while reading, so the promise that login waits for before it
    // keeps a credential still resolves.
    device.isUnreadable = true;
    start(device);
    expect((await logIn('secret', accepted)).success).toBe(true);
    expect(device.log.join()).toContain('reading the stored login failed');
  });
});

describe('a request', () => {
  it('tells the language, the device and the application', async () => {
    // The promise is dropped because the request is never answered here; only its headers count.
    // Nobody has logged in, hence no Authorization among them.
    void TestBed.inject(SoapRequestService).post({ baseUrl, ws: 'Ping' }, '', { isJson: true });
    const { headers } = (await requestTo(`${baseUrl}/QVS/WS/Ping`)).request;
    expect(Object.fromEntries(headers.keys().map((name) => [name, headers.get(name)]))).toEqual({
      'Content-Type': 'application/json',
      Accept: 'application/json',
      'x-lang': '0',
      'x-UDID': 'device-1',
      'x-KVX-Agent': 'KVX MOBILE OXEL 7030.1010.1000.86567',
    });
  });

  it('to another system leaves as it was made', async () => {
    const context = new HttpContext().set(SKIP_AUTH_HEADERS, true);
    TestBed.inject(HttpClient).post('https://other.example/', 'text', { context }).subscribe();
    // Not even the default content type is added, as the interceptor returns before it reads any
    // header.
    expect((await requestTo('https://other.example/')).request.headers.keys()).toEqual([]);
  });
});

function start(on: Device): void {
  startOn(on, [authHeaderInterceptor]);
}

async function logIn(password: string, answer: object | string | null, status = 200) {
  const login = TestBed.inject(AuthService).login({ resourceId: 'R17', auth: password, url: baseUrl });
  // The login promise must not be awaited before this: it stays open until the request is caught
  // here and answered by flush.
  const request = await requestTo(`${baseUrl}/QVS/WS/MobileLogin`);
  expect(request.request.body).toBe(JSON.stringify({ Username: 'R17', Password: password }));
  // The default of the interceptor, as the login names no content type, although its body is JSON.
  expect(request.request.headers.get('Content-Type')).toBe('text/plain; charset=UTF-8');
  request.flush(answer, { status, statusText: 'answered' });
  return login;
}

/**
 * Gives null when the header is missing. The request is left unanswered, so its promise is
 * dropped.
 */
async function authorizationOf(ws: string, server = baseUrl): Promise<string | null> {
  void TestBed.inject(SoapRequestService).post({ baseUrl: server, ws }, '');
  return (await requestTo(`${server}/QVS/WS/${ws}`)).request.headers.get('Authorization');
}
