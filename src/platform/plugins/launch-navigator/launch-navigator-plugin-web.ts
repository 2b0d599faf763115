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

  async navigate(options: NavigateOptions): Promise<string> {
    const url = directionsUrl(options);
    if (url) window.open(url, '_system', 'location=yes');
    return options.app ?? '';
  }
}
