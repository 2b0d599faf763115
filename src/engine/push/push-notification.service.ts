import { inject, Injectable } from '@angular/core';
import { combineLatest, type Observable, ReplaySubject } from 'rxjs';
import { stringifyValue } from '../../core/utility/records/json';
import { PushNotificationBridge } from '../../platform/plugins/push-notification/push-notification-bridge';
import type { PushMessage } from '../../platform/plugins/push-notification/push-notification.plugin';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { WaitingMessages } from './waiting-messages';

/** Receives the messages that the server pushes, and remembers the latest for events that come later. */
@Injectable({ providedIn: 'root' })
export class PushNotificationService {
  private readonly plugin = inject(PushNotificationBridge);
  private readonly appSettings = inject(AppSettingsService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly logFile = inject(FileLogService);
  private readonly waitingMessages = inject(WaitingMessages);

  private readonly tokens = new ReplaySubject<string>(1);
  private messages = new ReplaySubject<PushMessage>(1);

  constructor() {
    // The token is the device's, whoever uses it: a logout empties the settings, and the next login needs it again.
    combineLatest([this.tokens, this.loginSubject]).subscribe(([token]) => {
      this.appSettings.pushToken = token;
    });
  }

  /** Never fails: without push messages the technician still works. */
  async register(): Promise<void> {
    try {
      await this.listen();
      if ((await this.getPermission()) === 'granted') await this.plugin.register();
    } catch (error) {
      this.logFile.writeLogError(error, 'no push messages');
    }
  }

  /** The latest message at once, then every other. */
  getPushStream(): Observable<PushMessage> {
    return this.messages.asObservable();
  }

  /** Whoever logs in next must not see the messages of the one before. */
  clearPushMessageBuffer(): void {
    this.messages = new ReplaySubject(1);
    this.waitingMessages.clear();
  }

  addPushNotification(message: PushMessage | undefined): void {
    if (this.loginSubject.value) this.messages.next({ ...message });
  }

  private async listen(): Promise<void> {
    await Promise.all([
      this.plugin.addListenerRegistration(({ value }) => {
        if (value) this.tokens.next(value);
      }),
      this.plugin.addListenerRegistrationError((error) =>
        this.logFile.writeLogMessage(stringifyValue(error)),
      ),
      this.plugin.addListenerNotificationReceived(({ data }) => this.addPushNotification(data)),
      this.plugin.addListenerNotificationActionPerformed(({ notification }) =>
        this.addPushNotification(notification.data),
      ),
    ]);
  }

  private async getPermission(): Promise<string> {
    const { receive } = await this.plugin.checkPermissions();
    return receive === 'prompt' ? (await this.plugin.requestPermissions()).receive : receive;
  }
}
