import { WebPlugin } from '@capacitor/core';
import type { DeviceActionsPlugin } from './device-actions.plugin';

/** `lock` is missing from the standard types, and from some browsers. */
type LockableOrientation = ScreenOrientation & { lock?(orientation: string): Promise<void> };

export class DeviceActionsPluginWeb extends WebPlugin implements DeviceActionsPlugin {
  /** Browsers allow this only to a page that fills the screen. */
  async lockOrientation({ orientation }: { orientation: string }): Promise<void> {
    const screenOrientation: LockableOrientation | undefined = screen.orientation;
    if (!screenOrientation?.lock) {
      throw this.unavailable("The orientation API isn't supported in this browser");
    }
    await screenOrientation.lock(orientation);
  }

  async keepScreenOn(): Promise<void> {
    throw this.unavailable('function keepScreenOn not implemented for web');
  }
}
