import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { registerWithFallback } from '../register-with-fallback';
import type {
  BackgroundTrackingOptions,
  BackgroundTrackingPlugin,
  TrackingCallback,
  TrackingPermission,
} from './background-tracking.plugin';

const BackgroundTracking = registerWithFallback<BackgroundTrackingPlugin>(
  'BackgroundTracking',
  async () => new (await import('./background-tracking-plugin-web')).BackgroundTrackingPluginWeb(),
);

/**
 * Follows the device's position. On iOS the positions come back to the application, and a tracking has an id and
 * asks for permission; elsewhere the plugin itself sends them to the server.
 */
@Injectable({ providedIn: 'root' })
export class BackgroundTrackingBridge {
  async startBackgroundTracking(
    options: BackgroundTrackingOptions,
    callback?: TrackingCallback,
  ): Promise<string | void> {
    const platform = Capacitor.getPlatform();
    switch (platform) {
      case 'ios':
        if (!callback) throw new Error('No callback function provided for ios.');
        return BackgroundTracking.startBackgroundTracking(options, callback);
      case 'android':
      case 'web':
        return BackgroundTracking.startBackgroundTracking(options);
      default:
        throw new Error(`Platform "${platform}" not supported for background tracking.`);
    }
  }

  async stopBackgroundTracking(trackingId?: string): Promise<void> {
    if (trackingId) await BackgroundTracking.stopBackgroundTracking({ trackingId });
    else if (!isIos()) await BackgroundTracking.stopBackgroundTracking();
  }

  async checkPermissions(): Promise<TrackingPermission | void> {
    if (isIos()) return BackgroundTracking.checkPermissions();
  }

  async requestPermissions(authorizationType: string): Promise<TrackingPermission | void> {
    if (isIos()) return BackgroundTracking.requestPermissions({ authorizationType });
  }

  async openSettings(): Promise<void> {
    if (isIos()) await BackgroundTracking.openSettings();
  }
}

function isIos(): boolean {
  return Capacitor.getPlatform() === 'ios';
}
