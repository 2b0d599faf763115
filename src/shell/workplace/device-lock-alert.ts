import { inject, Injectable, Injector } from '@angular/core';
import { DeviceService } from '../../platform/device/device.service';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { closeMessage, pageOfDay } from '../../platform/overlays/close-dialogs';
import { DeviceLock } from '../../sync/answers/device-lock';
import { DeviceRefusals } from '../../sync/answers/device-refusals';
import { RequestQueue } from '../../sync/queue/request-queue';
import { DoLogoutService } from '../../tasks/device/connection/do-logout.service';

/** Milliseconds for which whoever goes on is left in peace, though each synchronisation is refused. */
const quietTime = 10 * 60_000;
const alertId = 'device-lock';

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
  private isLocked = false;

  /**
   * Once it is the server that refuses, and no network on the way, nobody sees the screen until it lets the device in
   * again. Done when a device that was locked before is closed.
   */
  async followRefusals(): Promise<void> {
    const refusals = this.injector.get(DeviceRefusals);
    await refusals.follow();
    let change: Promise<void> = Promise.resolve();
    refusals.isLocked.subscribe((isLocked) => (change = change.then(() => this.lock(isLocked))));
    await change;
  }

  async performDeviceIdLock(isContinuingAllowed: boolean): Promise<void> {
    const isToldAlready = !isContinuingAllowed && !this.isLocked && Date.now() < this.quietUntil;
    if (this.isOpen || isToldAlready) return;
    this.isOpen = true;
    try {
      await this.show(await this.device.getDeviceId(), isContinuingAllowed);
    } catch (error) {
      this.isOpen = false;
      throw error;
    }
  }

  private async lock(isLocked: boolean): Promise<void> {
    if (isLocked === this.isLocked) return;
    this.isLocked = isLocked;
    // The one that can be closed makes way for the one that can't, and that for the work; nothing comes between them.
    this.isOpen = true;
    await closeMessage(alertId);
    this.isOpen = false;
    if (isLocked) await this.performDeviceIdLock(false);
  }

  /** For a while it may be some network on the way that refuses, and not the server: then work can go on. */
  private show(deviceId: string, isContinuingAllowed: boolean): Promise<void> {
    const label = this.localization.translate('settings_label_deviceid');
    const copy = {
      text: 'devicelocked_copy_deviceid',
      handler: () => this.device.copyDeviceIdToClipboard(deviceId),
    };
    const leave = () => {
      this.goOn();
      void this.logout();
      // A question that comes first stands over it.
      return !this.isLocked;
    };
    const logout = { text: 'menu_label_logout', handler: leave };
    const goOn = { text: 'global_label_button_ok', handler: () => this.goOn() };
    return this.alerts.alertWithButtons(
      [this.localization.translate('global_device_locked'), `${label}: ${deviceId}`],
      isContinuingAllowed ? [copy, goOn] : this.isLocked ? [copy, logout] : [copy, logout, goOn],
      () => (this.isOpen = false),
      { id: alertId, cssClass: this.isLocked ? [pageOfDay, 'hides-screen'] : pageOfDay },
    );
  }

  private goOn(): void {
    this.quietUntil = Date.now() + quietTime;
  }

  private async logout(): Promise<void> {
    const pending = await this.injector.get(RequestQueue).countPending();
    if (!pending || (await this.askToLoseWork())) await this.injector.get(DoLogoutService).logout('unsent');
  }

  private askToLoseWork(): Promise<boolean> {
    return this.alerts.yesNo('settings_page_dialog_reset_database', { header: 'menu_label_logout' });
  }
}
