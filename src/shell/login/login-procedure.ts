import { inject, Injectable } from '@angular/core';
import { serverAddress } from '../../core/utility/values/server-address';
import { DeviceService } from '../../platform/device/device.service';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import type { TranslatableText } from '../../platform/localisation/localization.service';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import { DeviceLock } from '../../sync/answers/device-lock';
import { AuthService } from '../../sync/authentication/auth.service';
import { LoginService } from '../../sync/authentication/login.service';
import { WorkflowLoadResult } from '../../sync/authentication/workflow-loading';

export interface LoginEntries {
  readonly userName: string;
  readonly password: string;
  readonly serverUrl: string;
}

const ownerOfRecords = 'serverOfRecords';
const serverUnreachable = { key: 'login_page_server_unreachable', Error: '' };

const messages: Readonly<Partial<Record<WorkflowLoadResult, TranslatableText>>> = {
  [WorkflowLoadResult.NoResponse]: serverUnreachable,
  [WorkflowLoadResult.NoWorkflow]: 'login_page_no_workflow',
  [WorkflowLoadResult.ParsingError]: 'login_page_erroneous_workflow',
  [WorkflowLoadResult.InitialDataTimeout]: 'login_page_dataloaderror',
};

/** Proves the password, fetches the workflow and opens its first screen, or tells why not. */
@Injectable({ providedIn: 'root' })
export class LoginProcedure {
  private readonly authService = inject(AuthService);
  private readonly loginService = inject(LoginService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly settings = inject(EncryptedSettings);
  private readonly device = inject(DeviceService);
  private readonly deviceLock = inject(DeviceLock);
  private readonly toasts = inject(ToastNotificationService);

  /** True when the technician is let in. */
  async logIn(entries: LoginEntries): Promise<boolean> {
    const isOtherServer = await this.isOtherServer(entries.serverUrl);
    const { success, httpStatus } = await this.authService.login({
      url: entries.serverUrl,
      deviceId: await this.device.getDeviceId(),
      resourceId: entries.userName,
      auth: entries.password,
    });
    if (success) return this.handleSuccessfulLogin(entries, isOtherServer);
    await this.handleRefusedLogin(httpStatus);
    return false;
  }

  /**
   * The records on the device belong to the server of an earlier address until somebody gets in at the new one. It is
   * noted, as the attempt stores the new address and the application may end before one succeeds.
   */
  private async isOtherServer(serverUrl: string): Promise<boolean> {
    const owner = (await this.settings.read<string>(ownerOfRecords)) ?? this.appSettings.url;
    if (!owner || serverAddress(owner) === serverAddress(serverUrl)) return false;
    await this.settings.keep(ownerOfRecords, owner);
    return true;
  }

  private async handleSuccessfulLogin(
    { userName: userId, serverUrl }: LoginEntries,
    resetMasterData: boolean,
  ): Promise<boolean> {
    const { success, response } = await this.loginService.login({ userId, serverUrl, resetMasterData });
    if (resetMasterData) await this.settings.keep(ownerOfRecords, serverUrl);
    const message = messages[response];
    if (message) await this.showLoginError(message);
    return success;
  }

  private async handleRefusedLogin(httpStatus: number): Promise<void> {
    if (httpStatus === 403) return this.deviceLock.performDeviceIdLock(true);
    if ([200, 401, 501].includes(httpStatus)) return this.showLoginError('login_page_auth_warning');
    // eslint-disable-next-line no-console
    console.log(`HTTP ERROR: ${httpStatus}`);
    await this.showLoginError(serverUnreachable);
  }

  private showLoginError(message: TranslatableText): Promise<void> {
    return this.toasts.showToast(message, { color: 'warning' });
  }
}
