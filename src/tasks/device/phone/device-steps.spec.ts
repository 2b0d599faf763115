import { TestBed } from '@angular/core/testing';
import { AttachmentBridge } from '../../../platform/plugins/attachment/attachment-bridge';
import { LaunchNavigatorBridge } from '../../../platform/plugins/launch-navigator/launch-navigator-bridge';
import { SetCurrentTrackingInterval } from '../../../state/app/app.actions';
import { selectApp } from '../../../state/app/app.selectors';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { LaunchNavigationService } from './launch-navigation.service';
import { TrackingStartService } from './tracking-start.service';
import { TrackingStopService } from './tracking-stop.service';
import { WriteShowFileService } from './write-show-file.service';

describe('LaunchNavigationService', () => {
  const navigate = vi.fn();
  const customer = { Nr: 3, Street: 'Weg 1', PostalCode: '50667', City: 'Köln', X: 1234567, Y: 4812345 };
  const place = { destinationLat: 48.12345, destinationLon: 12.34567 };
  const address = 'Weg 1, Köln 50667';

  async function launch(configs: object, record = {}): Promise<TaskTrial> {
    const trial = new TaskTrial({ provide: LaunchNavigatorBridge, useValue: { navigate } });
    trial.hold('Task', { Nr: 17, CustomerNr: 3 }).hold('Customer', { ...customer, ...record });
    await trial.reach({ entity: 'Customer', ...configs }).run(LaunchNavigationService);
    expect(trial.isFinished).toBe(true);
    return trial;
  }

  beforeEach(() => void navigate.mockReset().mockResolvedValue('google_maps'));

  it.each([
    ['the place', {}, {}, place],
    ['the address', { useAddress: 'yes' }, {}, { ...place, destinationName: address }],
    [
      'the address of an unknown place',
      {},
      { X: 0, Y: 0 },
      { destinationLat: 0, destinationLon: 0, destinationName: address },
    ],
  ])('leads to %s', async (_, configs, record, destination) => {
    await launch(configs, record);
    expect(navigate.mock.calls).toEqual([[destination]]);
  });

  it.each([[{ addressGroup: 'Elsewhere' }], [{ entity: 'Depot' }]])(
    'leads nowhere for %j',
    async (configs) => {
      const { engine } = await launch(configs);
      expect(navigate).not.toHaveBeenCalled();
      expect(engine.log.at(-1)).toMatch(/ missing!$/);
    },
  );

  it('remembers the app that was chosen, and outlives one that fails', async () => {
    const { engine } = await launch({});
    const navigation = TestBed.inject(LaunchNavigationService);
    await vi.waitFor(() => expect(engine.store.selectSnapshot(selectApp.navigationApp)).toBe('google_maps'));
    navigate.mockRejectedValue(new Error('not installed'));
    await navigation.jumpToNavigation('', 1, 2);
    expect(navigate).toHaveBeenLastCalledWith({ destinationLat: 2, destinationLon: 1, app: 'google_maps' });
    expect(engine.store.selectSnapshot(selectApp.navigationApp)).toBe('google_maps');
  });
});

it.each([
  [null, 60, 100],
  [{ TrackingIntervalInSeconds: 30 }, 30, 100],
  [{ DistanceFilter: 50 }, 60, 50],
  [{ TrackingIntervalInSeconds: '', DistanceFilter: null }, 60, 100],
])('tracks the device with %j', async (configs, trackingInterval, distanceFilter) => {
  const trial = new TaskTrial().reach(configs);
  await trial.run(TrackingStartService);
  const options = trial.engine.store.selectSnapshot(selectApp.currentTrackingOptions);
  expect([options, trial.isFinished]).toEqual([{ trackingInterval, distanceFilter }, true]);
});

it('ends tracking', async () => {
  const trial = new TaskTrial().reach();
  trial.engine.store.dispatch(new SetCurrentTrackingInterval(60, 100));
  await trial.run(TrackingStopService);
  const options = trial.engine.store.selectSnapshot(selectApp.currentTrackingOptions);
  expect([options, trial.isFinished]).toEqual([{ trackingInterval: 0, distanceFilter: 0 }, true]);
});

describe('WriteShowFileService', () => {
  const sendFile = vi.fn(async () => undefined);
  const attachments = { provide: AttachmentBridge, useValue: { sendFile } };

  beforeEach(() => {
    vi.useFakeTimers({ now: 1_700_000_000_000, toFake: ['Date'] });
    sendFile.mockClear();
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it.each([
    ['data:image/png;base64,AAAA', 'image/png', 'R17_1700000000000.png', 'AAAA'],
    ['AAAA', '', 'R17_1700000000000.txt', 'AAAA'],
    ['Kein Gas', '', 'R17_1700000000000.txt', 'S2VpbiBHYXM='],
    ['Öl: 3 l', '', 'R17_1700000000000.txt', 'w5ZsOiAzIGw='],
  ])('shares %s', async (file, fileType, fileName, base64) => {
    const trial = new TaskTrial(attachments).reach({ Data: '{{ Output.File }}' }, { File: file });
    await trial.run(WriteShowFileService);
    expect(sendFile.mock.calls).toEqual([[{ fileName, fileType, base64 }]]);
    expect(trial.isFinished).toBe(true);
  });

  it('shows a document in a window of its own', async () => {
    const page = document.implementation.createHTMLDocument();
    vi.stubGlobal('open', () => ({ document: page }));
    const Data = 'data:application/pdf;base64,AAAA';
    await new TaskTrial(attachments).reach({ Data }).run(WriteShowFileService);
    expect(page.querySelector('iframe')?.src).toBe(Data);
    expect(sendFile).not.toHaveBeenCalled();
  });

  it('hands out a document that no window may open for', async () => {
    vi.stubGlobal('open', () => null);
    const trial = new TaskTrial(attachments).reach({ Data: 'data:application/pdf;base64,AAAA' });
    await trial.run(WriteShowFileService);
    const fileName = 'R17_1700000000000.pdf';
    expect(sendFile.mock.calls).toEqual([[{ fileName, fileType: 'application/pdf', base64: 'AAAA' }]]);
    expect(trial.isFinished).toBe(true);
  });
});
