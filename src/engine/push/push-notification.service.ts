import { inject, Injectable } from '@angular/core';
import { type Observable, ReplaySubject } from 'rxjs';
import { stringifyValue } from '../../core/utility/records/json';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { type PushMessage, PushPlugin } from './push-plugin';

/** Receives the messages that the server pushes, and remembers the latest for events that come later. */
@Injectable({ providedIn: 'root' })
export class PushNotificationService {
  private readonly plugin = inject(PushPlugin, { optional: true });
  private readonly appSettings = inject(AppSettingsService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly logFile = inject(FileLogService);

  private messages = new ReplaySubject<PushMessage>(1);

  /** Never fails: without push messages the technician still works. */
  async register(): Promise<void> {
    if (!this.plugin)
      return this.logFile.writeLogMessage('no push messages: the phone has no plugin for them');
    try {
      this.listenTo(this.plugin);
      if ((await getPermission(this.plugin)) === 'granted') await this.plugin.register();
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
  }

  addPushNotification(message: PushMessage | undefined): void {
    if (this.loginSubject.value) this.messages.next({ ...message });
  }

  private listenTo(plugin: PushPlugin): void {
    plugin.addListenerRegistration(({ value }) => {
      if (value) this.appSettings.pushToken = value;
    });
    plugin.addListenerRegistrationError((error) => this.logFile.writeLogMessage(stringifyValue(error)));
    plugin.addListenerNotificationReceived(({ data }) => this.addPushNotification(data));
    plugin.addListenerNotificationActionPerformed(({ notification }) =>
      this.addPushNotification(notification.data),
    );
  }
}

async function getPermission(plugin: PushPlugin): Promise<string> {
  const { receive } = await plugin.checkPermissions();
  return receive === 'prompt' ? (await plugin.requestPermissions()).receive : receive;
}
