import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { ViewDidEnter } from '@ionic/angular';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { MenuController } from '@ionic/angular/menu-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import { DeviceService } from '../../platform/device/device.service';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import { OxelEnvironmentToken } from '../../platform/environment/environment.token';
import type { TranslatableText } from '../../platform/localisation/localization.service';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { selectEntityList } from '../../state/entities/entities.selectors';
import { DeviceLock } from '../../sync/answers/device-lock';
import { AuthService } from '../../sync/authentication/auth.service';
import { LoginService } from '../../sync/authentication/login.service';
import { WorkflowLoadResult } from '../../sync/authentication/workflow-loading';
import { ButtonWithSpinnerComponent } from '../../widgets/forms/button-with-spinner.component';

const serverUnreachable = { key: 'login_page_server_unreachable', Error: '' };

const messages: Readonly<Record<WorkflowLoadResult, TranslatableText | null>> = {
  [WorkflowLoadResult.NoResponse]: serverUnreachable,
  [WorkflowLoadResult.NoWorkflow]: 'login_page_no_workflow',
  [WorkflowLoadResult.ParsingError]: 'login_page_erroneous_workflow',
  [WorkflowLoadResult.InitialDataTimeout]: 'login_page_dataloaderror',
  [WorkflowLoadResult.WorkflowLoaded]: null,
};

/** Lets a technician in: the password is proved, the workflow fetched, and the first screen opens. */
@Component({
  selector: 'oxel-login',
  imports: [ButtonWithSpinnerComponent, IonContent, IonFooter, IonInput, IonToolbar, TranslocoPipe],
  templateUrl: './login.page.html',
  styleUrl: './login.page.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginPage implements ViewDidEnter {
  private readonly appSettings = inject(AppSettingsService);
  private readonly authService = inject(AuthService);
  private readonly loginService = inject(LoginService);
  private readonly device = inject(DeviceService);
  private readonly deviceLock = inject(DeviceLock);
  private readonly toasts = inject(ToastNotificationService);
  private readonly menus = inject(MenuController);
  private readonly injector = inject(Injector);
  private readonly drivers = inject(Store).selectSignal(selectEntityList('Driver'));

  protected readonly userName = signal('');
  protected readonly password = signal('');
  protected readonly isBusy = signal(false);
  protected readonly isValid = computed(() => this.userName() !== '' && this.password() !== '');

  /** From how a driver is shown to the id that logs in. */
  protected readonly userIdsOptions = computed(() =>
    Object.fromEntries(this.drivers().map(({ Name, Id }) => [`${Name} (${Id})`, Id])),
  );

  private readonly passwordField = viewChild.required<IonInput>('passwordField');
  private serverUrl = inject(OxelEnvironmentToken).serverUrl;
  /** The device holds the records of another server. */
  private resetMasterData = false;

  constructor() {
    this.appSettings.selectUrl.pipe(takeUntilDestroyed()).subscribe((url) => (this.serverUrl = url));
    this.appSettings.selectActiveResourceId
      .pipe(takeUntilDestroyed())
      .subscribe((resourceId) => this.userName.set(resourceId));
  }

  ionViewDidEnter(): void {
    void this.menus.enable(false);
    if (this.userName()) void this.passwordField().setFocus();
  }

  protected async tryToLoginOnSubmit(): Promise<void> {
    if (this.isBusy() || !this.isValid()) return;
    this.isBusy.set(true);
    try {
      await this.login();
    } finally {
      this.isBusy.set(false);
    }
  }

  protected async openLoginSettings(): Promise<void> {
    const { LoginSettingsComponent } = await import('./login-settings.component');
    const { ModalController } = await import('@ionic/angular/modal-controller');
    const modal = await this.injector.get(ModalController).create({
      component: LoginSettingsComponent,
      componentProps: { serverUrl: this.serverUrl },
    });
    await modal.present();
    const { data } = await modal.onDidDismiss<{ serverUrl: string }>();
    if (!data) return;
    this.resetMasterData = this.serverUrl !== data.serverUrl;
    this.serverUrl = data.serverUrl;
  }

  private async login(): Promise<void> {
    const { success, httpStatus } = await this.authService.login({
      url: this.serverUrl,
      deviceId: await this.device.getDeviceId(),
      resourceId: this.userName(),
      auth: this.password(),
    });
    if (success) await this.handleSuccessfulLogin();
    else await this.handleRefusedLogin(httpStatus);
  }

  private async handleSuccessfulLogin(): Promise<void> {
    const { success, response } = await this.loginService.login({
      userId: this.userName(),
      serverUrl: this.serverUrl,
      resetMasterData: this.resetMasterData,
    });
    if (!success) return this.handleWorkflowLoadingResponse(response);
    this.password.set('');
    await this.menus.enable(true);
  }

  private async handleRefusedLogin(httpStatus: number): Promise<void> {
    if (httpStatus === 403) return this.deviceLock.performDeviceIdLock(true);
    if ([200, 401, 501].includes(httpStatus)) return this.showLoginError('login_page_auth_warning');
    // eslint-disable-next-line no-console
    console.log(`HTTP ERROR: ${httpStatus}`);
    await this.showLoginError(serverUnreachable);
  }

  private async handleWorkflowLoadingResponse(result: WorkflowLoadResult): Promise<void> {
    const message = messages[result];
    if (message) await this.showLoginError(message);
  }

  private showLoginError(message: TranslatableText): Promise<void> {
    return this.toasts.showToast(message, { color: 'warning' });
  }
}
