import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, Subject } from 'rxjs';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { BackgroundTrackingBridge } from '../../platform/plugins/background-tracking/background-tracking-bridge';
import type {
  BackgroundTrackingOptions,
  TrackingCallback,
  TrackingPermission,
} from '../../platform/plugins/background-tracking/background-tracking.plugin';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import type { TrackingOptions } from '../../state/app/app-state.model';
import { FileLogService } from '../../storage/log/file-log.service';
import { AuthService } from '../authentication/auth.service';
import { ActiveResourceService } from '../resource/active-resource.service';
import { BackgroundTrackingService } from './background-tracking.service';

let engineer: BehaviorSubject<string | null>;
let options: BehaviorSubject<TrackingOptions>;
let credentialChanges: Subject<void>;
const requests: { url: string; body: string; headers: Record<string, string> }[] = [];
let permission: TrackingPermission | undefined;
let authorization: string;

const bridge = {
  startBackgroundTracking: vi.fn(
    async (_options: BackgroundTrackingOptions, _callback: TrackingCallback) => 'T1',
  ),
  stopBackgroundTracking: vi.fn(async () => {}),
  checkPermissions: async () => permission,
  requestPermissions: vi.fn(async () => ({ location: 'denied' })),
  openSettings: vi.fn(),
};

/** Keeps what would go to the server. */
class Request {
  private readonly headers: Record<string, string> = {};
  private url = '';
  onload = () => {};
  open = (_method: string, url: string) => (this.url = url);
  setRequestHeader = (name: string, value: string) => (this.headers[name] = value);
  send = (body: string) => {
    requests.push({ url: this.url, body, headers: this.headers });
    this.onload();
  };
}

beforeEach(async () => {
  vi.useFakeTimers({ now: new Date('2026-03-05T13:07:00Z') });
  vi.stubGlobal('XMLHttpRequest', Request);
  vi.clearAllMocks();
  requests.length = 0;
  permission = undefined;
  authorization = 'Basic old';
  engineer = new BehaviorSubject<string | null>('R17');
  options = new BehaviorSubject({ trackingInterval: 60, distanceFilter: 100 });
  credentialChanges = new Subject();
  TestBed.configureTestingModule({
    providers: [
      { provide: BackgroundTrackingBridge, useValue: bridge },
      { provide: ActiveResourceService, useValue: { selectActiveEngineerId: () => engineer } },
      {
        provide: AppSettingsService,
        useValue: { url: 'https://server', selectCurrentTrackingOptions: options },
      },
      {
        provide: AuthService,
        useValue: { credentialChanges, getHeaders: async () => ({ Authorization: authorization }) },
      },
      { provide: LocalizationService, useValue: { translate: (key: string) => key } },
      { provide: FileLogService, useValue: { writeLogMessage: vi.fn(), writeLogError: vi.fn() } },
    ],
  });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

async function track(): Promise<void> {
  TestBed.inject(BackgroundTrackingService).init();
  await vi.advanceTimersByTimeAsync(0);
}

const startedWith = () => bridge.startBackgroundTracking.mock.lastCall![0];
const report: TrackingCallback = (...args) => bridge.startBackgroundTracking.mock.lastCall![1](...args);
const sentLatitudes = () => requests.map(({ body }) => JSON.parse(body).latitude);

it('sends the first position at once, then the newest of each interval, and the last one when it stops', async () => {
  await track();
  for (let latitude = 0; latitude < 13; latitude++) {
    report({ latitude, longitude: 11.5 });
    await vi.advanceTimersByTimeAsync(10_000);
  }
  expect(sentLatitudes()).toEqual([0, 5, 11]);
  expect(requests[0]).toEqual({
    url: 'https://server/QVS/WS/MobileSetGeolocation',
    headers: { Authorization: 'Basic old' },
    body: '{"latitude":0,"longitude":11.5,"timestamp":"2026-03-05T13:07:00.000Z","fmExtId":"R17"}',
  });
  options.next({ trackingInterval: 0, distanceFilter: 0 });
  await vi.advanceTimersByTimeAsync(120_000);
  expect(sentLatitudes()).toEqual([0, 5, 11, 12]);
  expect(bridge.stopBackgroundTracking).toHaveBeenLastCalledWith('T1');
});

it('starts anew for another engineer, and with the headers of a new login', async () => {
  await track();
  engineer.next('R18');
  await vi.advanceTimersByTimeAsync(0);
  expect(startedWith()).toMatchObject({ resourceId: 'R18', headers: { Authorization: 'Basic old' } });
  authorization = 'Basic new';
  credentialChanges.next();
  await vi.advanceTimersByTimeAsync(0);
  expect(startedWith()).toMatchObject({ resourceId: 'R18', headers: { Authorization: 'Basic new' } });
});

it('asks for permission where there is one, and does not begin without', async () => {
  permission = { location: 'prompt' };
  await track();
  expect(bridge.requestPermissions).toHaveBeenCalledWith('inUse');
  expect(bridge.startBackgroundTracking).not.toHaveBeenCalled();
});

it('offers the settings when the position may not be read', async () => {
  vi.stubGlobal('confirm', () => true);
  await track();
  report(undefined, { code: 'NOT_AUTHORIZED' });
  expect(bridge.openSettings).toHaveBeenCalled();
});
