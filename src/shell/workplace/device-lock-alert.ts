import { inject, Injectable, Injector } from '@angular/core';
import { DeviceService } from '../../platform/device/device.service';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { DeviceLock } from '../../sync/answers/device-lock';
import { DoLogoutService } from '../../tasks/device/connection/do-logout.service';

/** Milliseconds for which whoever goes on is left in peace, though each synchronisation is refused. */
const quietTime = 10 * 60_000;

/** Shows the number that an administrator needs to let this device in again. */
@Injectable({ providedIn: 'root' })
export class DeviceLockAlert extends DeviceLock {
  private readonly device = inject(DeviceService);
  private readonly alerts = inject(AlertService);
  private readonly localization = inject(LocalizationService);
  private readonly injector = inject(Injector);

  /** Every queued request is refused the same way. */
  private isOpen = false;
  private quietUntil = 0;

  async performDeviceIdLock(isContinuingAllowed: boolean): Promise<void> {
    const isToldAlready = !isContinuingAllowed && Date.now() < this.quietUntil;
    if (this.isOpen || isToldAlready) return;
    this.isOpen = true;
    try {
      await this.show(await this.device.getDeviceId(), isContinuingAllowed);
    } catch (error) {
      this.isOpen = false;
      throw error;
    }
  }

  /** It may be some network on the way that refuses, and not the server: work can always go on. */
  private show(deviceId: string, isContinuingAllowed: boolean): Promise<void> {
    const label = this.localization.translate('settings_label_deviceid');
    const copy = {
      text: 'devicelocked_copy_deviceid',
      handler: () => this.device.copyDeviceIdToClipboard(deviceId),
    };
    const leave = () => {
      this.goOn();
      void this.logout();
    };
    const logout = { text: 'menu_label_logout', handler: leave };
    const goOn = { text: 'global_label_button_ok', handler: () => this.goOn() };
    return this.alerts.alertWithButtons(
      [this.localization.translate('global_device_locked'), `${label}: ${deviceId}`],
      isContinuingAllowed ? [copy, goOn] : [copy, logout, goOn],
      () => (this.isOpen = false),
    );
  }

  private goOn(): void {
    this.quietUntil = Date.now() + quietTime;
  }

  private async logout(): Promise<void> {
    const logout = this.injector.get(DoLogoutService);
    const isAgreed = !(await logout.countPending()) || (await this.askToLoseWork());
    if (isAgreed) await logout.doLogout();
  }

  private askToLoseWork(): Promise<boolean> {
    return this.alerts.yesNo('settings_page_dialog_reset_database', { header: 'menu_label_logout' });
  }
}
