import { DeviceActionsPluginWeb } from './device-actions-plugin-web';

describe('DeviceActionsPluginWeb', () => {
  const locks: { isHeld: boolean }[] = [];
  const held = () => locks.filter(({ isHeld }) => isHeld).length;

  beforeEach(() => {
    const request = async () => {
      const lock = { isHeld: true, release: async () => void (lock.isHeld = false) };
      locks.push(lock);
      return lock;
    };
    vi.stubGlobal('navigator', { wakeLock: { request } });
  });

  afterEach(() => vi.unstubAllGlobals());

  it('keeps the screen on until it is told otherwise, also after a look at another page', async () => {
    const actions = new DeviceActionsPluginWeb();
    await actions.keepScreenOn({ enable: true });
    expect(held()).toBe(1);

    locks[0].isHeld = false;
    document.dispatchEvent(new Event('visibilitychange'));
    await vi.waitFor(() => expect(held()).toBe(1));

    const another = actions.keepScreenOn({ enable: true });
    await actions.keepScreenOn({ enable: false });
    await another;
    expect(held()).toBe(0);
    document.dispatchEvent(new Event('visibilitychange'));
    expect(locks).toHaveLength(3);
  });
});
