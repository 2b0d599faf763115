/*
 * Starts a real server on a free port before each test and talks to it over HTTP, as a device
 * would. Messages are built by the application's own request classes and serialised by its own
 * code, so both sides are held to one wire format. `change` posts plans and record changes to
 * "/__demo", while checks of what the server stored read `server.world` directly, since both run
 * in the same process. Each test gets a new world, so passwords, records and planned answers from
 * one test do not reach the next.
 */
import { MobileSendTimeStampRequest } from '../src/sync/messages/working-time/mobile-send-time-stamp';
import { MobileSetCallStateRequest } from '../src/sync/messages/calls/mobile-set-call-state';
import { MobileRegisterServiceRequest } from '../src/sync/messages/calls/mobile-register-service';
import { MobileSendReportDataRequest } from '../src/sync/messages/documents/mobile-send-report-data';
import { ChangePasswordRequest } from '../src/sync/messages/account/change-password';
import { MobileGetWorkflowRequest } from '../src/sync/messages/account/mobile-get-workflow';
import type { BaseRequest } from '../src/sync/messages/message-classes';
import { messageCatalogue, type MessageName } from '../src/sync/messages/message-catalogue';
import { serializeRequest } from '../src/sync/messages/request-body';
import type { DemoChanges } from './control/demo-changes';
import { type StandInServer, startServer } from './start-server';

/**
 * `Buffer.from` encodes the text as UTF-8 before it becomes base64.
 */
const basic = (user: string, password: string) =>
  `Basic ${Buffer.from(`${user}:${password}`).toString('base64')}`;
const R17 = { Authorization: basic('R17', 'demo') };

describe('the stand-in server', () => {
  let server: StandInServer;

  beforeEach(async () => {
    server = await startServer();
  });
  // Returning the promise makes the runner wait until the server is closed before it goes on.
  afterEach(() => server.close());

  // Without headers a request goes out as R17; passing headers replaces that credential
  // altogether, so `{}` sends none.
  const post = (service: string, body: string, headers: Record<string, string> = R17) =>
    fetch(`${server.url}/QVS/WS/${service}`, { method: 'POST', body, headers });
  // The HTTP status is not looked at here. The promise rejects when the connection breaks or the
  // answer is no JSON, and tests of cut lines rely on the former.
  const ask = async (request: BaseRequest, headers = R17) =>
    (await post(request.GetName(), serializeRequest(request), headers)).json();
  const change = (changes: DemoChanges) =>
    fetch(`${server.url}/__demo`, { method: 'POST', body: JSON.stringify(changes) });
  // The credentials travel in the body alone, and the raw response is returned so that a test can
  // read either its status or its session.
  const login = (Username: string, Password = 'demo') =>
    post('MobileLogin', JSON.stringify({ Username, Password }), {});

  // The time is fixed so that the synchronisation test can find exactly this text again as the
  // arrival of the call.
  const setState = (State: number, CallNr = 17) =>
    new MobileSetCallStateRequest({ Timestamp: '2024-03-05T10:31:00+01:00', CallNr, State });

  describe('knows its users', () => {
    // A wrong password and an unknown user get the same status; the locked user is told apart
    // although the password is the same one that works for R17.
    it.each([
      ['R17', 'demo', 200],
      ['R17', 'wrong', 401],
      ['nobody', 'demo', 401],
      ['locked', 'demo', 403],
    ])('%s with the password "%s" gets %i', async (user, password, status) => {
      expect((await login(user, password)).status).toBe(status);
    });

    it('takes a password or a session, as the login said', async () => {
      const { sid, authorizewithsessiononly } = await (await login('S17')).json();
      expect(authorizewithsessiononly).toBe(true);
      // Sends the same harmless message each time, so that only the credential decides the status.
      const statusWith = async (Authorization: string) =>
        (await post('ConfirmNotification', '<ConfirmNotification></ConfirmNotification>', { Authorization }))
          .status;
      expect(await statusWith(`Bearer ${sid}`)).toBe(200);
      // The password is the one that S17 has just logged in with, yet it is refused, because the
      // login answered that only the session counts. R17, below, is still let in by password.
      expect(await statusWith(basic('S17', 'demo'))).toBe(401);
      expect(await statusWith('Bearer ')).toBe(401);
      expect(await statusWith(basic('R17', 'demo'))).toBe(200);
    });

    it('takes a changed password from then on, colons and umlauts included', async () => {
      const request = new ChangePasswordRequest({ OldPassword: 'demo', NewPassword: 'pä:ss' });
      expect(await ask(request)).toEqual({
        ChangePasswordResponse: { Error: null, ChangePasswordResult: null },
      });
      // `post` falls back to the R17 header with the old password, which no longer opens anything.
      expect((await post('Call', '<Call></Call>')).status).toBe(401);
      expect((await post('Call', '<Call></Call>', { Authorization: 'Basic UjE3OnDDpDpzcw==' })).status).toBe(
        200,
      );
    });

    it('answers in German whoever works in it', async () => {
      const request = new ChangePasswordRequest({ OldPassword: 'wrong', NewPassword: 'new' });
      // `ask` takes the type of its headers from R17, which knows only Authorization; the cast
      // lets the additional language header through.
      const answer = await ask(request, { ...R17, 'x-lang': '0' } as typeof R17);
      expect(answer.ChangePasswordResponse.Error).toBe('Das alte Passwort ist falsch.');
    });

    // Even the right password is turned away while the flag is set. The login clears it, after
    // which the very same header is accepted again.
    it('refuses every credential until the next login when told so', async () => {
      await change({ refusesCredentials: true });
      expect((await post('Call', '<Call></Call>')).status).toBe(401);
      await login('R17');
      expect((await post('Call', '<Call></Call>')).status).toBe(200);
    });
  });

  it('answers every message in its own form', async () => {
    // The names come from the catalogue, so a message added there is tested without a change here.
    for (const name of Object.keys(messageCatalogue) as MessageName[]) {
      const { request, response } = messageCatalogue[name];
      if (name === 'MobileLogin') continue;
      // Requests are made without any values, so the server has to answer in the right form even
      // when every field is unset.
      const answer = await ask(new (request as new () => BaseRequest)());
      // A wrapped answer has one member named after the message, such as "PingResponse" for
      // "Ping"; the others must not have it. The second argument names the message when the check
      // fails.
      expect(Object.keys(answer).includes(`${name}Response`), name).toBe(response.isWrapped);
    }
  });

  it('serves the workflow that was chosen, as text that every device can read', async () => {
    await change({ workflow: 'example' });
    const { Process, ProcessNo } = await ask(new MobileGetWorkflowRequest({ UserId: 'R17' }));
    expect(ProcessNo).toBe(2);
    // The process is JSON inside base64. The dot in the path makes the matcher look for
    // Process_Day within rootElements.
    expect(JSON.parse(Buffer.from(Process, 'base64').toString())).toHaveProperty('rootElements.Process_Day');
  });

  it('does what messages ask for, and the next synchronisation brings it', async () => {
    await ask(new MobileSendTimeStampRequest({ TimeStamp: new Date(), TourNr: 7, Type: 0 }));
    await ask(setState(5));
    const booking = new MobileRegisterServiceRequest({ CallNr: 17, ServiceNr: 2, Amount: 1 });
    const first = await ask(booking);
    // Sending the identical booking again must give the identical answer, booking number included,
    // so a repeated message adds no second booking.
    expect(await ask(booking)).toEqual(first);
    const report = { CallNr: 17, ReportType: 1 };
    const rows = [{ ReportIndex: 1, ParentIndex: 0, Name: 'Remark', Value: 'ok' }];
    // The row is sent twice in one report and once more in the next. The check at the end expects
    // a single row, so neither a duplicate nor a repeated report may add up.
    await ask(new MobileSendReportDataRequest({ ...report, ReportData: [...rows, ...rows] }));
    await ask(new MobileSendReportDataRequest({ ...report, ReportData: rows }));

    const asked = { Local: '', Modified: '1970-01-01T00:00:00Z' };
    const body = {
      ResourceId: 'R17',
      Entities: { TourData: asked, Task: asked, SCService2Call: asked, ReportData: asked },
      LocalTime: '2024-03-05T10:31:00+01:00',
      PushRegId: '',
      AppId: 'oxel',
      AppVersion: '7',
      SyncContext: 'Default',
    };
    const { Entities } = await (await post('MobileData', JSON.stringify(body))).json();
    // Entities spell their number field either "Nr" or "NR", so both are tried.
    const item = (entity: string, nr: number) =>
      Entities[entity].items.find((each: Record<string, unknown>) => (each['Nr'] ?? each['NR']) === nr);
    // 1 | 16 is 17: both bits have to be set and no other.
    expect(item('TourData', 7)).toMatchObject({ Status: 1 | 16 });
    expect(item('Task', 17)).toMatchObject({ Status: 5, TourArrival: '2024-03-05T10:31:00+01:00' });
    const { BookingNr } = first.MobileRegisterServiceResponse;
    expect(item('SCService2Call', BookingNr)).toMatchObject({ TaskNr: 17, ActualAmount: 1 });
    // `toMatchObject` compares the length of arrays too, so a second row for call 17 would fail
    // here although the objects themselves match only in part.
    expect(Entities.ReportData.items.filter(({ CallNo }: { CallNo: number }) => CallNo === 17)).toMatchObject(
      [{ CallNo: 17, Type: 1, Name: 'Remark', Value: 'ok' }],
    );
  });

  it('refuses the status of a call that is not the sender’s, and gives away one of the pool', async () => {
    // A refusal is a number inside an ordinary answer, so it is read in the same way as the 0 of a
    // success.
    const codeFor = async (callNr: number) =>
      (await ask(setState(4, callNr))).MobileSetCallStateResponse.MobileSetCallStateResult;
    expect(await codeFor(4711)).toBe(11000);
    expect(await codeFor(19)).toBe(11103);
    expect(await codeFor(28)).toBe(0);
    // The accepted call is now part of tour 7 and already has the status asked for: one message
    // both assigns it and sets its state.
    expect(server.world.records.find('Task', 28)).toMatchObject({ TourNr: 7, TourSequence: 5, Status: 4 });
  });

  describe('with a time stamp that comes again', () => {
    // Made once and sent repeatedly, so the time inside stays the same. A new request for each
    // sending would carry another time and count as another stamp.
    const begin = new MobileSendTimeStampRequest({ TimeStamp: new Date(), TourNr: 7, Type: 1 });
    // The device stays the same while the request id varies, which lets a test show that a repeat
    // is recognised with a new id as well.
    const device = (id: string) => ({ ...R17, 'x-UDID': 'phone', 'x-request-id': id });
    const booked = { MobileSendTimeStampResponse: { MobileSendTimeStampResult: 0 } };

    it('books it once when its answer was lost, whatever the request id', async () => {
      await change({ answers: { MobileSendTimeStamp: { connection: 'cut' } } });
      await expect(ask(begin, device('1'))).rejects.toThrow();
      expect(await ask(begin, device('2'))).toEqual(booked);
      // The second entry points back to the first by its number, so the log keeps both requests
      // although only one was booked.
      expect(server.world.received.all).toMatchObject([{ nr: 1 }, { nr: 2, repeats: 1 }]);
    });

    it('books it now when it was refused before', async () => {
      await change({ answers: { MobileSendTimeStamp: { result: 10002 } } });
      expect(await ask(begin, device('1'))).not.toEqual(booked);
      // Device, request id and content all equal those of the refused attempt. It must still be
      // carried out, since a refusal has booked nothing that could be repeated.
      expect(await ask(begin, device('1'))).toEqual(booked);
      expect(server.world.records.find('TourData', 7)).toMatchObject({ Break1Status: 5 });
    });
  });

  describe('answers as planned', () => {
    // A function, because the status has to be looked up afresh before and after a message.
    const status = () => server.world.records.find('Task', 17)?.Status;

    it('with a refusal, once, and without doing the work', async () => {
      await change({ answers: { MobileSetCallState: { result: 11103 } } });
      expect(await ask(setState(4))).toMatchObject({
        MobileSetCallStateResponse: { MobileSetCallStateResult: 11103 },
      });
      expect(status()).toBe(2);
      // A plan without `times` is used up by one answer, so the same message now does its work and
      // moves the status from 2 to 4.
      await ask(setState(4));
      expect(status()).toBe(4);
    });

    it('with a status, twice, then with a body', async () => {
      // Plans in a list are used in order: the first covers requests one and two, the second
      // covers request three.
      await change({ answers: { MobileSetCallState: [{ status: 503, times: 2 }, { body: 'no JSON' }] } });
      // Each request waits for the one before; sent together, they could meet the plans in any
      // order.
      const answers = [];
      for (let at = 0; at < 3; at++)
        answers.push(await post('MobileSetCallState', serializeRequest(setState(4))));
      expect(answers.map((answer) => answer.status)).toEqual([503, 503, 200]);
      expect(await answers[2].text()).toBe('no JSON');
    });

    it('with a cut line after the work is done', async () => {
      // Unless `applied` is false, the work is done before the line is cut, so the device sees a
      // failure although the status has changed.
      await change({ answers: { MobileSetCallState: { connection: 'cut' } } });
      await expect(ask(setState(4))).rejects.toThrow();
      expect(status()).toBe(4);
      expect(server.world.received.all[0]).not.toHaveProperty('answer');
    });

    it('with a cut line before the work is done', async () => {
      await change({ answers: { MobileSetCallState: { connection: 'cut', applied: false } } });
      await expect(ask(setState(4))).rejects.toThrow();
      expect(status()).toBe(2);
    });
  });

  it('changes, makes and deletes records for a trial, and puts everything back', async () => {
    // An object is merged into the record with that number or makes a new one, and null deletes
    // it. Call 17 therefore keeps its Id, and 500 takes its Nr from the key.
    await change({ records: { Task: { 17: { Comment: 'changed' }, 18: null, 500: { Id: 'C-500' } } } });
    const { records } = server.world;
    expect(records.find('Task', 17)).toMatchObject({ Comment: 'changed', Id: 'C-17' });
    expect(records.find('Task', 18)).toBeUndefined();
    expect(records.find('Task', 500)).toMatchObject({ Nr: 500, Id: 'C-500', Status: null });

    await change({ reset: true });
    // Goes through `server.world` again instead of `records`, so the check holds even if the reset
    // puts another object there.
    expect(server.world.records.find('Task', 18)).toBeDefined();
    expect(server.world.received.all).toEqual([]);
  });

  it('says what is wrong with a change it cannot make', async () => {
    // The cast gets a member past the compiler that the type of a plan does not allow; the error
    // must name the path to it.
    const answer = await change({ answers: { Ping: { code: 3 } as never } });
    expect(answer.status).toBe(400);
    expect(await answer.json()).toMatchObject({ error: expect.stringContaining('answers/Ping/code') });
  });

  it('keeps what a body holds out of the markup of its page', async () => {
    await post('Ping', '<Ping><script>alert("x")</script></Ping>');
    const page = await fetch(`${server.url}/__demo`, { headers: { Accept: 'text/html' } });
    const markup = await page.text();
    // The angle brackets have to arrive as character references, which a browser shows as text
    // instead of running them.
    expect(markup).toContain('&#60;script&#62;');
    expect(markup).not.toContain('alert("x")');
  });

  it('lets the application ask from its origins and no page from elsewhere', async () => {
    const preflight = (Origin: string) =>
      fetch(`${server.url}/QVS/WS/Ping`, { method: 'OPTIONS', headers: { Origin } });
    for (const origin of ['capacitor://localhost', 'https://localhost', 'http://127.0.0.1:4200']) {
      expect((await preflight(origin)).headers.get('Access-Control-Allow-Origin')).toBe(origin);
    }
    // This origin begins with one that is welcome, so comparing only the beginning would let it
    // in.
    expect((await preflight('https://localhost.example')).status).toBe(403);
  });

  it('keeps problem reports, unless they hold the stored credential', async () => {
    const put = (file: string, body: string) =>
      fetch(`${server.url}//upload/${file}`, { method: 'PUT', body });
    // The address has two slashes before "upload"; the server reduces them to one before it
    // chooses a route.
    expect((await put('2024-03-05-R17-phone.txt', 'log')).status).toBe(201);
    expect((await put('2024-03-05-R17-phone-08-15.json', '{"settings":[]}')).status).toBe(400);
    // The log that was accepted is the first entry, with its text kept as it was sent.
    expect(server.world.received.all[0]).toMatchObject({ body: 'log' });
  });
});
