import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  DestroyRef,
  inject,
  signal,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../../platform/overlays/modal-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { AuthService } from '../../sync/authentication/auth.service';
import { ChangePasswordRequest } from '../../sync/messages/account/change-password';
import { RequestService } from '../../sync/queue/request.service';
import { busySignal } from '../../widgets/forms/busy-signal';
import { ButtonWithSpinnerComponent } from '../../widgets/forms/button-with-spinner.component';

/** Gives the technician's account at the server another password. */
@Component({
  selector: 'oxel-settings-change-password',
  imports: [ButtonWithSpinnerComponent, IonContent, IonHeader, IonInput, IonToolbar, TranslocoPipe],
  templateUrl: './change-password.component.html',
  styleUrl: './change-password.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChangePasswordComponent {
  private readonly request = inject(RequestService);
  private readonly auth = inject(AuthService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly modals = inject(ModalController);
  private readonly lifetime = inject(DestroyRef);

  protected readonly currentPassword = signal('');
  protected readonly newPassword = signal('');
  protected readonly newPasswordConfirm = signal('');
  protected readonly isPending = busySignal();
  /** What the server said to the last try. */
  protected readonly changePasswordErrorText = signal('');

  private readonly isConfirmEdited = signal(false);
  private readonly passwordMismatch = computed(() => this.newPassword() !== this.newPasswordConfirm());
  protected readonly showPasswordMismatchError = computed(
    () => this.passwordMismatch() && this.isConfirmEdited(),
  );
  protected readonly isValid = computed(
    () => this.currentPassword() !== '' && this.newPassword() !== '' && !this.passwordMismatch(),
  );

  protected editConfirmation(text: string): void {
    this.newPasswordConfirm.set(text);
    this.isConfirmEdited.set(true);
  }

  protected async onChangePasswordSubmit(): Promise<void> {
    if (!this.isValid()) return;
    await this.isPending.during(() => {
      this.changePasswordErrorText.set('');
      return this.changePassword(this.currentPassword(), this.newPassword());
    });
  }

  protected closeChangePasswordModal(): void {
    void this.modals.dismiss();
  }

  private async changePassword(OldPassword: string, NewPassword: string): Promise<void> {
    const request = new ChangePasswordRequest({ OldPassword, NewPassword });
    const { meta, response } = await this.request.executeRequest(request);
    // Only an empty text means yes: an answer without it is that of somebody else.
    if (meta.error || meta.httpStatus !== 200 || response?.Error == null) await this.onConnectionError();
    else if (response.Error) this.onError(response.Error);
    else await this.onSuccess(NewPassword);
  }

  private onConnectionError(): Promise<void> {
    const text = { key: 'settings_page_alert_server_unreachable', Error: '' };
    return this.toasts.showToast(text, { color: 'warning' });
  }

  private onError(text: string): void {
    this.changePasswordErrorText.set(text);
    for (const field of [this.currentPassword, this.newPassword, this.newPasswordConfirm]) field.set('');
    this.isConfirmEdited.set(false);
  }

  private async onSuccess(auth: string): Promise<void> {
    await this.auth.changePassword({ resourceId: this.appSettings.activeResourceId, auth });
    await this.toasts.showToast('settings_page_alert_password_changed');
    // Who has left without waiting for the answer may have opened something else.
    if (!this.lifetime.destroyed) this.closeChangePasswordModal();
  }
}
