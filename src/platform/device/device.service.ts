import { inject, Injectable } from '@angular/core';
import { Clipboard } from '@capacitor/clipboard';
import { Capacitor } from '@capacitor/core';
import { Device, type DeviceInfo } from '@capacitor/device';
import { type ConnectionStatus, Network } from '@capacitor/network';
import { BehaviorSubject, merge, tap } from 'rxjs';
import { FileLogService } from '../../storage/log/file-log.service';
import { ToastNotificationService } from '../dialogs/toast-notification.service';
import { DeviceActionsBridge } from '../plugins/device-actions/device-actions-bridge';
import { pluginEvents } from '../plugins/plugin-events';
import { describeConnection, webConnection } from './web-connection';

/** Asks the phone who it is and whether it is connected, and turns its screen. */
@Injectable({ providedIn: 'root' })
export class DeviceService {
  private readonly logFile = inject(FileLogService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly actions = inject(DeviceActionsBridge);
  private info?: Promise<DeviceInfo>;

  /** True while the phone says that it has no network. */
  readonly disconnected = new BehaviorSubject(false);

  constructor() {
    this.getInfo().then(
      (info) => this.logFile.writeLogMessage(`deviceInfo ${JSON.stringify(info)}`),
      this.logFile.writeLogError,
    );
    this.startNetworkChangeLogIfAvailable();
  }

  getInfo(): Promise<DeviceInfo> {
    return (this.info ??= Device.getInfo());
  }

  async getDeviceId(): Promise<string> {
    return (await Device.getId()).identifier;
  }

  /** False at once, which keeps an alert open whose button does this. */
  copyDeviceIdToClipboard(deviceId: string): false {
    this.copy(deviceId).catch((error: unknown) => this.logFile.writeLogError(error, 'device id not copied'));
    return false;
  }

  /** A browser's window is turned by whoever holds it. */
  async lockDeviceOrientationToPortrait(): Promise<void> {
    if (Capacitor.getPlatform() !== 'web') await this.actions.lockOrientation('portrait-primary');
  }

  keepScreenOn(enable: boolean): Promise<void> {
    return this.actions.keepScreenOn(enable);
  }

  startNetworkChangeLogIfAvailable(): void {
    const changes = pluginEvents<ConnectionStatus>((listener) =>
      Network.addListener('networkStatusChange', listener),
    ).pipe(
      tap((status) => this.logFile.writeLogMessage(`Network status changed', ${JSON.stringify(status)}`)),
    );
    merge(Network.getStatus(), changes).subscribe({
      next: ({ connected }) => this.disconnected.next(!connected),
      error: this.logFile.writeLogError,
    });
    this.logConnection();
    webConnection()?.addEventListener('change', () => this.logConnection());
  }

  logConnection(): void {
    const connection = webConnection();
    if (connection) this.logFile.writeLogMessage(`connectionChanged ${describeConnection(connection)}`);
  }

  private async copy(text: string): Promise<void> {
    await Clipboard.write({ string: text });
    await this.toasts.showToast('devicelocked_copy_deviceid_success');
  }
}
