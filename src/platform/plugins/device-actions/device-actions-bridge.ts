import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { FileLogService } from '../../../storage/log/file-log.service';
import { pluginEvents } from '../plugin-events';
import { DeviceActions, type DeviceLogMessage } from './device-actions.plugin';

/** Turns the screen's behaviour. No work depends on it: what the device refuses stands in the log. */
@Injectable({ providedIn: 'root' })
export class DeviceActionsBridge {
  private readonly logFile = inject(FileLogService);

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
      this.logFile.writeLogMessage(`the device refused: ${error}`);
    }
  }
}
