import { inject, Injectable, Injector } from '@angular/core';
import { DeviceService } from '../../platform/device/device.service';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { DeviceLock } from '../../sync/answers/device-lock';
import { DoLogoutService } from '../../tasks/service/connection/do-logout.service';

/** Shows the number that an administrator needs to let this device in again. */
@Injectable({ providedIn: 'root' })
export class DeviceLockAlert extends DeviceLock {
  private readonly device = inject(DeviceService);
  private readonly alerts = inject(AlertService);
  private readonly localization = inject(LocalizationService);
  private readonly injector = inject(Injector);

  /** Every queued request is refused the same way. */
  private isOpen = false;

  async performDeviceIdLock(isContinuingAllowed: boolean): Promise<void> {
    if (this.isOpen) return;
    this.isOpen = true;
    try {
      await this.show(await this.device.getDeviceId(), isContinuingAllowed);
    } catch (error) {
      this.isOpen = false;
      throw error;
    }
  }

  private show(deviceId: string, isContinuingAllowed: boolean): Promise<void> {
    const label = this.localization.translate('settings_label_deviceid');
    return this.alerts.alertWithButtons(
      [this.localization.translate('global_device_locked'), `${label}: ${deviceId}`],
      [
        {
          text: 'devicelocked_copy_deviceid',
          handler: () => this.device.copyDeviceIdToClipboard(deviceId),
        },
        isContinuingAllowed
          ? { text: 'global_label_button_ok', handler: () => this.close() }
          : { text: 'menu_label_logout', handler: () => this.logout() },
      ],
    );
  }

  private close(): void {
    this.isOpen = false;
  }

  private logout(): void {
    this.close();
    void this.injector.get(DoLogoutService).doLogout();
  }
}
