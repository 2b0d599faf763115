import { inject, Injectable, Injector } from '@angular/core';
import type { Observable } from 'rxjs';
import { FileLogService } from '../../../storage/log/file-log.service';
import { pluginEvents } from '../plugin-events';
import { registerWithFallback } from '../register-with-fallback';
import type { DeviceActionsPlugin, DeviceLogMessage } from './device-actions.plugin';

const DeviceActions = registerWithFallback<DeviceActionsPlugin>(
  'DeviceActions',
  async () => new (await import('./device-actions-plugin-web')).DeviceActionsPluginWeb(),
);

/** Turns the screen's behaviour. No work depends on it: what the device refuses stands in the log. */
@Injectable({ providedIn: 'root' })
export class DeviceActionsBridge {
  /** The log reads the device's own lines through here, so it comes later. */
  private readonly injector = inject(Injector);

  lockOrientation(orientation: string): Promise<void> {
    return this.attempt(DeviceActions.lockOrientation({ orientation }));
  }

  keepScreenOn(enable: boolean): Promise<void> {
    return this.attempt(DeviceActions.keepScreenOn({ enable }));
  }

  getLogMessageStream(): Observable<DeviceLogMessage> {
    return pluginEvents((listener) => DeviceActions.addListener('logMessage', listener));
  }

  private async attempt(action: Promise<void>): Promise<void> {
    try {
      await action;
    } catch (error) {
      this.injector.get(FileLogService).writeLogMessage(`the device refused: ${error}`);
    }
  }
}
