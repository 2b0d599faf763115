import { WebPlugin } from '@capacitor/core';
import { Device } from '@capacitor/device';
import { directionsUrl } from './directions-url';
import type { LaunchNavigatorPlugin, NavigateOptions, NavigationApps } from './launch-navigator.plugin';

const usualApps: NavigationApps = { google_maps: 'Google Maps', bing_maps: 'Bing Maps' };
const iPhoneApps: NavigationApps = { apple_maps: 'Apple Maps', google_maps: 'Google Maps' };

/** Opens the way as a page beside the application. */
export class LaunchNavigatorPluginWeb extends WebPlugin implements LaunchNavigatorPlugin {
  async availableApps(): Promise<NavigationApps> {
    const { model } = await Device.getInfo();
    return model === 'iPhone' ? iPhoneApps : usualApps;
  }

  async isAppAvailable({ appName }: { appName: string }): Promise<boolean> {
    return Object.hasOwn(usualApps, appName);
  }

  /** The empty text where the browser lets no page open: iPhones do only right after a tap. */
  async navigate(options: NavigateOptions): Promise<string> {
    const url = directionsUrl(options);
    // A new one each time: one that is open already would change unseen.
    if (url && !window.open(url, '_blank')) return '';
    return options.app ?? '';
  }
}
