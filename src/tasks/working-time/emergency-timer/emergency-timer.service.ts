import { inject, Injectable, Injector } from '@angular/core';
import { AlertService } from '../../../platform/dialogs/alert.service';
import type { CountdownResult } from '../../../platform/dialogs/countdown-dialog.component';
import { FileLogService } from '../../../storage/log/file-log.service';
import { busySignal } from '../../../widgets/forms/busy-signal';

/** Calls for help. There is no way yet on which the call could leave the device, and it says so. */
@Injectable({ providedIn: 'root' })
export class EmergencyTimerService {
  private readonly injector = inject(Injector);
  private readonly alerts = inject(AlertService);
  private readonly logFile = inject(FileLogService);

  private readonly isCalling = busySignal();

  /**
   * Does nothing more while it is at it: in an emergency a button is pressed more than once.
   *
   * @param seconds how long the technician can still prevent it
   */
  sendEmergencyWithExpirationWarning(seconds: number): Promise<void> {
    return this.isCalling.during(() =>
      seconds > 0 ? this.showTimerExpirationWarning(seconds) : this.sendEmergency(),
    );
  }

  private async showTimerExpirationWarning(seconds: number): Promise<void> {
    const [{ PopoverController }, { CountdownDialogComponent }] = await Promise.all([
      import('../../../platform/overlays/popover-controller'),
      import('../../../platform/dialogs/countdown-dialog.component'),
    ]);
    const popover = await this.injector.get(PopoverController).create({
      component: CountdownDialogComponent,
      componentProps: {
        header: 'emergency_timer_expiration_warning_header',
        message: 'emergency_timer_expiration_warning_text',
        button: 'emergency_timer_expiration_warning_cancel_button',
        seconds,
      },
      cssClass: 'emergency-warning',
      backdropDismiss: false,
    });
    await popover.present();
    const { data } = await popover.onDidDismiss<CountdownResult>();
    if (data?.countdownFinished) await this.sendEmergency();
    else this.cancelEmergency();
  }

  private async sendEmergency(): Promise<void> {
    this.logFile.writeLogError('the emergency alert was not sent: there is no channel for it');
    await this.alerts.alert('emergency_timer_alert_sent_failure_message');
  }

  private cancelEmergency(): void {
    this.logFile.writeLogMessage('the emergency alert was cancelled');
  }
}
