import { inject, Injectable } from '@angular/core';
import { Device } from '@capacitor/device';
import { ToastNotificationService } from '../dialogs/toast-notification.service';

/** Asks the phone who it is. */
@Injectable({ providedIn: 'root' })
export class DeviceService {
  private readonly toasts = inject(ToastNotificationService);

  async getDeviceId(): Promise<string> {
    return (await Device.getId()).identifier;
  }

  /** False at once, which keeps an alert open whose button does this. */
  copyDeviceIdToClipboard(deviceId: string): false {
    void navigator.clipboard
      ?.writeText(deviceId)
      .then(() => this.toasts.showToast('devicelocked_copy_deviceid_success'));
    return false;
  }
}
