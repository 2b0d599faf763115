import { WebPlugin } from '@capacitor/core';
import type { DeviceActionsPlugin } from './device-actions.plugin';

/** `lock` is missing from the standard types, and from some browsers. */
type LockableOrientation = ScreenOrientation & { lock?(orientation: string): Promise<void> };

export class DeviceActionsPluginWeb extends WebPlugin implements DeviceActionsPlugin {
  private keepsScreenOn = false;
  private wakeLock?: WakeLockSentinel;

  constructor() {
    super();
    // A browser lets go of the screen whenever another page is in front.
    document.addEventListener('visibilitychange', () => {
      // eslint-disable-next-line no-console
      if (this.keepsScreenOn && !document.hidden) this.holdScreen().catch(console.warn);
    });
  }

  /** Browsers allow this only to a page that fills the screen. */
  async lockOrientation({ orientation }: { orientation: string }): Promise<void> {
    const screenOrientation: LockableOrientation | undefined = screen.orientation;
    if (!screenOrientation?.lock) {
      throw this.unavailable("The orientation API isn't supported in this browser");
    }
    await screenOrientation.lock(orientation);
  }

  async keepScreenOn({ enable }: { enable: boolean }): Promise<void> {
    this.keepsScreenOn = enable;
    if (enable) await this.holdScreen();
    else await this.releaseScreen();
  }

  private async holdScreen(): Promise<void> {
    if (!navigator.wakeLock) throw this.unavailable('This browser turns the screen off when it wants to');
    const wakeLock = await navigator.wakeLock.request('screen');
    await this.releaseScreen();
    this.wakeLock = wakeLock;
    // Nobody needs it any more since it was asked for.
    if (!this.keepsScreenOn) await this.releaseScreen();
  }

  private async releaseScreen(): Promise<void> {
    await this.wakeLock?.release();
    this.wakeLock = undefined;
  }
}
