import { releaseEnvironment } from '../../../core/environment/build-environment.release';
import type { PushPayload } from './push-client';
import { PushNotificationPluginWeb } from './push-notification-plugin-web';

const project = { ...releaseEnvironment.pushProject, apiKey: 'key', projectId: 'oxel', vapidKey: 'B' };

describe('PushNotificationPluginWeb', () => {
  const worker = { active: Object.assign(new EventTarget(), { state: 'activated' }) };
  const registerWorker = vi.fn(async () => worker);
  const getToken = vi.fn();
  const complaints = vi.spyOn(console, 'error');
  let push: (payload: PushPayload) => void;
  const connect = vi.fn(async () => ({
    onMessage: (receive: typeof push) => void (push = receive),
    getToken,
  }));

  beforeEach(() => {
    vi.clearAllMocks();
    complaints.mockImplementation(() => undefined);
    getToken.mockReset().mockResolvedValue('token');
    vi.stubGlobal('navigator', { serviceWorker: { register: registerWorker } });
  });

  afterEach(() => vi.unstubAllGlobals());

  /** @param answers the permission before and after the user was asked */
  async function start(...answers: NotificationPermission[]) {
    // As iPhones and Firefox do.
    const requestPermission = vi.fn(async () => (window.event?.type === 'click' ? answers[1] : answers[0]));
    vi.stubGlobal('Notification', { permission: answers[0], requestPermission });
    const plugin = new PushNotificationPluginWeb(project, connect);
    const tokens: string[] = [];
    await plugin.addListener('registration', ({ value }) => tokens.push(value));
    const taps = setInterval(() => document.body.click());
    await plugin.register();
    clearInterval(taps);
    return { plugin, tokens };
  }

  it.each([
    [['granted'], ['token']],
    [['default', 'granted'], ['token']],
    [['default', 'denied'], []],
    [['default', 'default'], []],
    [['denied'], []],
  ] as const)('with the permissions %j tells the tokens %j', async (answers, expected) => {
    expect((await start(...answers)).tokens).toEqual(expected);
    expect(registerWorker).toHaveBeenCalledWith(
      expect.stringMatching(/^firebase-messaging-sw\.js\?apiKey=key&(?!.*vapidKey)/),
      { type: 'module', scope: '__' },
    );
  });

  it('asks a second time for a token, and no third time', async () => {
    getToken.mockRejectedValueOnce(new Error('busy'));
    expect((await start('granted')).tokens).toEqual(['token']);
    expect(complaints).not.toHaveBeenCalled();
    getToken.mockClear().mockRejectedValue(new Error('busy'));
    expect((await start('granted')).tokens).toEqual([]);
    expect(getToken).toHaveBeenCalledTimes(2);
    expect(complaints).toHaveBeenCalledOnce();
  });

  it('passes on what comes while the page is in front', async () => {
    const { plugin } = await start('denied');
    const received: unknown[] = [];
    await plugin.addListener('pushNotificationReceived', (message) => received.push(message));
    push({ data: { call: '17' }, notification: { title: 'New call', body: 'Now' } });
    push({ notification: { title: 'Hello' } });
    expect(received).toEqual([
      { data: { call: '17' }, id: '', title: 'New call', body: 'Now' },
      { data: { notification: { title: 'Hello' } }, id: '', title: 'Hello', body: '' },
    ]);
  });

  it('does nothing at all without a push project', async () => {
    const requestPermission = vi.fn();
    vi.stubGlobal('Notification', { permission: 'default', requestPermission });
    const plugin = new PushNotificationPluginWeb(undefined, connect);
    expect(await plugin.checkPermissions()).toEqual({ receive: 'denied' });
    expect(await plugin.requestPermissions()).toEqual({ receive: 'denied' });
    await plugin.register();
    for (const silent of [connect, registerWorker, requestPermission, complaints])
      expect(silent).not.toHaveBeenCalled();
  });
});
