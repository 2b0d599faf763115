import { inject, Injectable } from '@angular/core';
import { combineLatest, concatMap, startWith, Subject, type Subscription, tap, throttleTime } from 'rxjs';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { BackgroundTrackingBridge } from '../../platform/plugins/background-tracking/background-tracking-bridge';
import type {
  TrackedLocation,
  TrackingError,
} from '../../platform/plugins/background-tracking/background-tracking.plugin';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import type { TrackingOptions } from '../../state/app/app-state.model';
import { FileLogService } from '../../storage/log/file-log.service';
import { AuthService } from '../authentication/auth.service';
import { ActiveResourceService } from '../resource/active-resource.service';
import { webServiceUrl } from '../transport/web-service-url';
import { xhrRequest } from '../transport/xhr-request';

/**
 * Follows the technician's position while the workflow wants it. Where the phone hands the positions back, they are
 * sent from here; elsewhere the plugin sends them itself.
 */
@Injectable({ providedIn: 'root' })
export class BackgroundTrackingService {
  private readonly bridge = inject(BackgroundTrackingBridge);
  private readonly activeResource = inject(ActiveResourceService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly auth = inject(AuthService);
  private readonly localization = inject(LocalizationService);
  private readonly logFile = inject(FileLogService);

  private trackingId?: string;
  private positions?: Subscription;
  private sendLatest?: () => void;

  /** Starts anew with each change; the plugin keeps the headers that it was given, so also after a login. */
  init(): void {
    combineLatest([
      this.activeResource.selectActiveEngineerId(),
      this.appSettings.selectCurrentTrackingOptions,
      this.auth.credentialChanges.pipe(startWith(undefined)),
    ])
      .pipe(concatMap(([engineerId, options]) => this.follow(engineerId, options)))
      .subscribe();
  }

  private async follow(engineerId: string | null, options: TrackingOptions): Promise<void> {
    const isWanted = engineerId && options.trackingInterval > 0;
    if (!isWanted) this.logFile.writeLogMessage('Stopping background tracking.');
    try {
      await this.stopTracking();
      if (isWanted && (await this.isAllowed())) await this.startTracking(engineerId, options);
    } catch (error) {
      this.logFile.writeLogError(error, 'background tracking failed');
    }
  }

  private async startTracking(
    resourceId: string,
    { trackingInterval: intervalInSeconds, distanceFilter }: TrackingOptions,
  ): Promise<void> {
    this.logFile.writeLogMessage(
      `Starting background tracking: trackingInterval: ${intervalInSeconds}, distanceFilter: ${distanceFilter}`,
    );
    const positions = this.sendAtMostEvery(intervalInSeconds, resourceId);
    const trackingId = await this.bridge.startBackgroundTracking(
      {
        distanceFilter,
        intervalInSeconds,
        resourceId,
        authorizationType: 'inUse',
        serverURL: this.appSettings.url,
        headers: await this.auth.getHeaders(),
      },
      (location, error) => {
        if (error) void this.handleError(error);
        else if (location) positions.next(location);
      },
    );
    this.trackingId = trackingId || undefined;
  }

  private async stopTracking(): Promise<void> {
    this.sendLatest?.();
    this.sendLatest = undefined;
    this.positions?.unsubscribe();
    await this.bridge.stopBackgroundTracking(this.trackingId);
    this.trackingId = undefined;
  }

  /** Of the positions that come within an interval, the newest counts. */
  private sendAtMostEvery(seconds: number, engineerId: string): Subject<TrackedLocation> {
    const positions = new Subject<TrackedLocation>();
    const send = (location: TrackedLocation) => void this.sendPosition(location, engineerId);
    this.positions = positions
      .pipe(
        tap((location) => (this.sendLatest = () => send(location))),
        throttleTime(1000 * seconds, undefined, { leading: true, trailing: true }),
      )
      .subscribe(send);
    return positions;
  }

  /** A position that does not arrive is not missed: the next one follows soon. */
  private async sendPosition(location: TrackedLocation, fmExtId: string): Promise<void> {
    const { latitude, longitude, time } = location;
    const timestamp = new Date(time ?? Date.now()).toISOString();
    const url = webServiceUrl(this.appSettings.url, 'MobileSetGeolocation');
    const body = JSON.stringify({ latitude, longitude, timestamp, fmExtId });
    try {
      await xhrRequest(url, await this.auth.getHeaders(url), body);
    } catch {
      this.logFile.writeLogMessage('a position was not sent');
    }
  }

  /** Only phones that hand the positions back ask for permission. */
  private async isAllowed(): Promise<boolean> {
    const permission = await this.bridge.checkPermissions();
    if (permission?.location !== 'prompt') return !permission || permission.location === 'inUse';
    return (await this.bridge.requestPermissions('inUse'))?.location === 'inUse';
  }

  private async handleError(error: TrackingError): Promise<void> {
    this.logFile.writeLogError(error);
    if (error.code !== 'NOT_AUTHORIZED') return;
    const question = this.localization.translate('geolocation_permission_request_message');
    if (window.confirm(question)) await this.bridge.openSettings();
  }
}
