import { inject, Injectable } from '@angular/core';
import { FileLogService } from '../../../storage/log/file-log.service';
import { AppSettingsService } from '../../settings/app-settings.service';
import { LaunchNavigatorBridge } from './launch-navigator-bridge';
import type { NavigateOptions } from './launch-navigator.plugin';

/** Leads the technician to a place. The first time the user chooses an app, which is used from then on. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  private readonly appSettings = inject(AppSettingsService);
  private readonly navigator = inject(LaunchNavigatorBridge);
  private readonly logFile = inject(FileLogService);

  /** @param x the longitude, @param y the latitude */
  async jumpToNavigation(address: string, x: number, y: number): Promise<void> {
    const { navigationApp } = this.appSettings;
    const destination = {
      destinationLat: y,
      destinationLon: x,
      ...(address && { destinationName: address }),
      ...(navigationApp && { app: navigationApp }),
    };
    const used = await this.navigate(destination);
    if (used) this.appSettings.navigationApp = used;
  }

  private async navigate(options: NavigateOptions): Promise<string> {
    try {
      return await this.navigator.navigate(options);
    } catch (error) {
      this.logFile.writeLogError(error, 'the navigation could not be started');
      return '';
    }
  }
}
