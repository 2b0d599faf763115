import { WebPlugin } from '@capacitor/core';
import { toLocalIsoSeconds } from '../../../core/dates/iso-texts';
import type {
  BackgroundTrackingOptions,
  BackgroundTrackingPlugin,
  TrackingPermission,
} from './background-tracking.plugin';

const usualPeriodInSeconds = 120;

/** Sends the browser's position to the server, for as long as the page is open. */
export class BackgroundTrackingPluginWeb extends WebPlugin implements BackgroundTrackingPlugin {
  private options: BackgroundTrackingOptions | null = null;
  private repetition?: ReturnType<typeof setInterval>;

  static buildRequestBody({ coords, timestamp }: GeolocationPosition, resourceId: string): string {
    return JSON.stringify({
      fmExtId: resourceId,
      latitude: coords.latitude,
      longitude: coords.longitude,
      timestamp: toLocalIsoSeconds(new Date(timestamp)),
    });
  }

  async checkPermissions(): Promise<TrackingPermission> {
    if (!navigator.permissions) throw new Error('No navigator available');
    const { state } = await navigator.permissions.query({ name: 'geolocation' });
    return { location: state === 'granted' ? 'inUse' : state };
  }

  async requestPermissions(): Promise<void> {}

  async openSettings(): Promise<void> {}

  /** Fails when the first position can't be had: the user said no, or there is nothing to find it with. */
  async startBackgroundTracking(options: BackgroundTrackingOptions): Promise<void> {
    await this.stopBackgroundTracking();
    this.options = options;
    if (!navigator.geolocation) throw new Error('Geolocation API is not available');
    await this.trackPosition();
    // Stopped, or started anew, while the browser asked its user.
    if (this.options !== options) return;
    const period = 1000 * (Number(options.intervalInSeconds) || usualPeriodInSeconds);
    this.repetition = setInterval(() => void this.trackPosition().catch(reportMissing), period);
  }

  async stopBackgroundTracking(): Promise<void> {
    clearInterval(this.repetition);
    this.options = null;
  }

  async trackPosition(): Promise<void> {
    this.sendPositionToQVServer(await this.getCurrentPosition());
  }

  getCurrentPosition(): Promise<GeolocationPosition> {
    return new Promise((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject, { enableHighAccuracy: true }),
    );
  }

  /** A position that doesn't arrive is not missed: the next one follows soon. */
  sendPositionToQVServer(position: GeolocationPosition): void {
    if (!this.options) return;
    const { serverURL, headers, resourceId } = this.options;
    const url = `${serverURL.replace(/\/?$/, '/')}QVS/WS/MobileSetGeolocation`;
    const body = BackgroundTrackingPluginWeb.buildRequestBody(position, resourceId);
    fetch(url, { method: 'POST', headers, body }).catch(reportMissing);
  }
}

function reportMissing(error: unknown): void {
  const reason = error instanceof GeolocationPositionError ? error.message : error;
  // eslint-disable-next-line no-console
  console.warn(`a position is missing: ${reason}`);
}
