/*
 * Each case starts a call without awaiting it, fetches the pending request by its address, answers
 * or breaks that request by hand, and only then awaits the record of the call. Awaiting the call
 * first would hang, since nothing else answers it. The cases cover the headers, the ways in which
 * a call can fail, the time-out and what reaches the log. All of them share the device and the
 * service, which are made anew before each case.
 */
import { HttpEventType } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Device, requestTo, startOn } from './server-access.fixture';
import { SoapRequestService } from './soap-request.service';

const baseUrl = 'https://server.example/app';
/**
 * The base address has no slash at its end, so this one is put in by the service.
 */
const url = `${baseUrl}/QVS/WS/Break`;

let device: Device;
let service: SoapRequestService;

beforeEach(() => {
  device = new Device();
  // The device has to be in place before the service is injected, as the service takes its HTTP
  // client and its log on creation.
  startOn(device);
  service = TestBed.inject(SoapRequestService);
});

describe('SoapRequestService', () => {
  it('sends the body as it is, with the index of a queued request', async () => {
    const answer = service.post({ baseUrl, ws: 'Break' }, '<Break></Break>', { requestId: 3 });
    const sent = await requestTo(url);
    expect(sent.request.method).toBe('POST');
    expect(sent.request.body).toBe('<Break></Break>');
    expect(sent.request.headers.get('x-request-id')).toBe('3');
    expect(sent.request.headers.has('Content-Type')).toBe(false);
    sent.flush({ BreakResponse: { BreakResult: 0, Nr: 7 } });
    expect(await answer).toMatchObject({ success: true, response: { Nr: 7 } });
  });

  it('marks JSON, and sends no index for an immediate request', async () => {
    // Index 0 counts as none: the header is added only for a truthy index, so 0 leaves it out just
    // as a missing one does.
    const answer = service.post({ baseUrl, ws: 'Break' }, '{}', { requestId: 0, isJson: true });
    const sent = await requestTo(url);
    expect(sent.request.headers.get('Content-Type')).toBe('application/json');
    expect(sent.request.headers.has('x-request-id')).toBe(false);
    // An empty answer is not parsed at all. It is read as null and ends as a record with result
    // -1, although the request itself went through.
    sent.flush(null);
    expect(await answer).toMatchObject({ success: false, result: -1, response: null, info: '' });
  });

  it('reports an error status, and a cut line as no answer', async () => {
    const refused = service.post({ baseUrl, ws: 'Break' }, '');
    (await requestTo(url)).flush('', { status: 401, statusText: 'Unauthorized' });
    expect(await refused).toMatchObject({ success: false, result: -1, httpStatus: 401 });
    const cut = service.post({ baseUrl, ws: 'Break' }, '');
    // A broken connection has no HTTP status, so the record carries 0, while the refused call
    // above keeps its 401.
    (await requestTo(url)).error(new ProgressEvent('error'));
    expect(await cut).toMatchObject({ success: false, httpStatus: 0, error: expect.any(String) });
    expect(device.log.filter((line) => line.includes('SOAPRequest failed. Message: '))).toHaveLength(2);
  });

  it('gives up after the time-out', async () => {
    // The clock is replaced before the call starts, because the time-out sets its timer as soon as
    // the request is subscribed to.
    vi.useFakeTimers();
    const answer = service.post({ baseUrl, ws: 'Break' }, '');
    const request = await requestTo(url);
    // 39900 and 100 add up to the default interval of 40000 ms: the request is still open just
    // before it and cancelled once it is reached.
    await vi.advanceTimersByTimeAsync(39900);
    expect(request.cancelled).toBe(false);
    await vi.advanceTimersByTimeAsync(100);
    expect(request.cancelled).toBe(true);
    expect(await answer).toMatchObject({ success: false, httpStatus: 0, error: expect.any(String) });
    vi.useRealTimers();
  });

  it('waits on for an answer that is still arriving', async () => {
    vi.useFakeTimers();
    const answer = service.post({ baseUrl, ws: 'Break' }, '');
    const request = await requestTo(url);
    // The three waits make 90000 ms, far more than the 40000 allowed for silence. The call
    // survives because each progress event starts the interval again, and no single gap is longer
    // than 30000.
    for (const loaded of [1, 2, 3]) {
      await vi.advanceTimersByTimeAsync(30000);
      request.event({ type: HttpEventType.DownloadProgress, loaded });
    }
    request.flush({ BreakResponse: { BreakResult: 0 } });
    expect(await answer).toMatchObject({ success: true });
    vi.useRealTimers();
  });

  it('sends nothing while no server is known', async () => {
    // Without a base address the URL is empty, and the error thrown for it is caught within the
    // service. The caller gets a failed record with status 0, not a rejection.
    expect(await service.post({ baseUrl: '', ws: 'Ping' }, '')).toMatchObject({
      success: false,
      httpStatus: 0,
    });
  });

  it.each(['MobileLogin', 'ChangePassword', 'AddAttachment'])('keeps the body of %s out of the log', (ws) => {
    // The call is left unanswered: its line is written before the first await of the service, so
    // it is in the log as soon as post returns.
    void service.post({ baseUrl, ws }, 'secret');
    expect(device.log).toEqual([`Sending SOAPRequest: webservice: '${ws}'`]);
  });

  it('logs of a synchronisation what is new in it', () => {
    // Every synchronisation below moves the clock on by one minute, so the four run at 23:57,
    // 23:58, 23:59 and 00:00. The last one falls on the next day, for which everything is news
    // again.
    vi.useFakeTimers({ now: new Date(2024, 4, 10, 23, 57) });
    const tour = { Local: '7', Modified: '2024-05-10T08:00:00+02:00' };
    // LocalTime differs in each body but must not count as news, since only the entities are
    // compared. The case stays synchronous throughout: the minute also runs past the time-out, but
    // the failure is logged after an await and so can't become the last line read here.
    const synchronise = (Local: string) => {
      const body = {
        LocalTime: new Date(),
        SyncContext: 'Default',
        Entities: { Task: { Local }, Tour: tour },
      };
      void service.post({ baseUrl, ws: 'MobileData' }, JSON.stringify(body));
      vi.advanceTimersByTime(60_000);
      return device.log.at(-1)!.replace("Sending SOAPRequest: webservice: 'MobileData'", '');
    };
    // The texts are compared as strings, so the order of the keys matters here.
    const told = (Entities: object) => `, body: '${JSON.stringify({ SyncContext: 'Default', Entities })}'`;
    expect(synchronise('1-5')).toBe(told({ Task: { Local: '1-5' }, Tour: tour }));
    expect(synchronise('1-5')).toBe('');
    // Only Task has changed since the call before, so Tour, which has been told today, is left
    // out.
    expect(synchronise('1-6')).toBe(told({ Task: { Local: '1-6' } }));
    // The file of the next day is read without this one.
    expect(synchronise('1-6')).toBe(told({ Task: { Local: '1-6' }, Tour: tour }));
    vi.useRealTimers();
  });
});
