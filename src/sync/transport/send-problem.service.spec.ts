import { TestBed } from '@angular/core/testing';
import { SendProblemService } from './send-problem.service';
import { Device, requestTo, startOn } from './server-access.fixture';

const upload = 'https://server.example/app/upload/2024-05-17-R17-device-1';
const report = {
  pickedDay: new Date(2024, 4, 17),
  snapshot: { app: {} },
  sendCurrentData: true,
  logFileContent: 'lines',
  data: { Task: [{ Nr: 1 }], settings: [{ token: 'secret' }], drafts: [{ draft: {} }] },
};

describe('SendProblemService', () => {
  let device: Device;
  beforeEach(() => startOn((device = new Device())));

  it('uploads the current data without the login, and then the log, which stays out of itself', async () => {
    vi.useFakeTimers({ now: new Date('2024-05-17T08:15:30.123Z'), toFake: ['Date'] });
    const sent = TestBed.inject(SendProblemService).sendProblem(report);
    const data = await requestTo(`${upload}-08-15-30.123.json`);
    expect(JSON.parse(data.request.body)).toEqual({ _state: { app: {} }, Task: [{ Nr: 1 }] });
    data.flush('no record', { status: 500, statusText: 'Full' });
    const log = await requestTo(`${upload}.txt`);
    expect([log.request.method, log.request.body]).toEqual(['PUT', 'lines']);
    log.flush(null, { status: 201, statusText: 'Created' });
    expect(await sent).toBe(false);
    expect(device.log.join()).not.toContain('lines');
    vi.useRealTimers();
  });

  it('uploads only the log of an earlier day', async () => {
    const sent = TestBed.inject(SendProblemService).sendProblem({ ...report, sendCurrentData: false });
    (await requestTo(`${upload}.txt`)).flush(null, { status: 201, statusText: 'Created' });
    expect(await sent).toBe(true);
  });
});
