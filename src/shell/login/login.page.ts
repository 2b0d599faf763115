import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { ViewDidEnter } from '@ionic/angular';
import { IonContent } from '@ionic/angular/ion-content';
import { MenuController } from '@ionic/angular/menu-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import { giveWay } from '../../core/utility/functions/give-way';
import { isMissingFile, MissingFiles } from '../../platform/device/missing-files';
import { OxelEnvironmentToken } from '../../platform/environment/environment.token';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { selectEntityList } from '../../state/entities/entities.selectors';
import { busySignal } from '../../widgets/forms/busy-signal';
import { ButtonWithSpinnerComponent } from '../../widgets/forms/button-with-spinner.component';
import { ProcessConfigLinkService } from '../links/process-config-link.service';
import { Workplace } from '../workplace/workplace';

/** The first page: small enough to be there at once, while the rest of the application loads behind it. */
@Component({
  selector: 'oxel-login',
  imports: [ButtonWithSpinnerComponent, IonContent, TranslocoPipe],
  templateUrl: './login.page.html',
  styleUrl: './login.page.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginPage implements ViewDidEnter {
  private readonly appSettings = inject(AppSettingsService);
  private readonly workplace = inject(Workplace);
  private readonly links = inject(ProcessConfigLinkService);
  private readonly menus = inject(MenuController);
  private readonly injector = inject(Injector);
  private readonly missingFiles = inject(MissingFiles);
  private readonly drivers = inject(Store).selectSignal(selectEntityList('Driver'));

  protected readonly userName = signal('');
  protected readonly password = signal('');
  protected readonly isBusy = busySignal();
  protected readonly isFormDue = signal(false);
  /** Phone keyboards add a blank behind a word. */
  private readonly userId = computed(() => this.userName().trim());
  protected readonly isValid = computed(() => this.userId() !== '' && this.password() !== '');

  /** From how a driver is shown to the id that logs in. */
  protected readonly userIdsOptions = computed(() =>
    Object.fromEntries(this.drivers().map(({ Name, Id }) => [`${Name} (${Id})`, Id])),
  );

  private readonly passwordField = viewChild<ElementRef<HTMLIonInputElement>>('passwordField');
  private serverUrl = inject(OxelEnvironmentToken).serverUrl;

  constructor() {
    // In a piece of its own: a slow phone can answer before.
    void giveWay().then(() => this.isFormDue.set(true));
    this.appSettings.selectUrl.pipe(takeUntilDestroyed()).subscribe((url) => (this.serverUrl = url));
    this.appSettings.selectActiveResourceId
      .pipe(takeUntilDestroyed())
      .subscribe((resourceId) => this.userName.set(resourceId));
  }

  async ionViewDidEnter(): Promise<void> {
    void this.menus.enable(false);
    // The kit's own element, which comes with the field for the user: a second copy would make the page late.
    await customElements.whenDefined('ion-input');
    const passwordInput = await this.passwordField()?.nativeElement.getInputElement();
    if (this.userName()) passwordInput?.focus();
    void this.workplace.open();
  }

  protected async tryToLoginOnSubmit(): Promise<void> {
    if (!this.isValid()) return;
    await this.isBusy.during(async () => {
      try {
        if (await this.logIn()) await this.leave();
        else await this.returnToPassword();
      } catch (error) {
        void this.tellFailure(error);
        throw error;
      }
    });
  }

  protected async openLoginSettings(): Promise<void> {
    const { LoginSettingsComponent } = await import('./login-settings.component');
    const { ModalController } = await import('../../platform/overlays/modal-controller');
    const modal = await this.injector.get(ModalController).create({
      component: LoginSettingsComponent,
      componentProps: { serverUrl: this.serverUrl },
    });
    await modal.present();
    const { data } = await modal.onDidDismiss<{ serverUrl: string }>();
    if (data) this.serverUrl = data.serverUrl;
  }

  /** A field that was off has lost the focus, and the phone its keyboard. The kit would free it a moment later. */
  private async returnToPassword(): Promise<void> {
    const input = await this.passwordField()?.nativeElement.getInputElement();
    if (!input || document.activeElement !== document.body) return;
    input.disabled = false;
    input.focus();
  }

  private async logIn(): Promise<boolean> {
    await Promise.all([this.workplace.open(), this.links.settled]);
    const { LoginProcedure } = await import('./login-procedure');
    return this.injector.get(LoginProcedure).logIn({
      userName: this.userId(),
      password: this.password(),
      serverUrl: this.serverUrl,
    });
  }

  /** Such as a device without room for its own number. What it was stands in the log. */
  private async tellFailure(error: unknown): Promise<void> {
    // A new version has taken it away, or there is no network.
    if (isMissingFile(error)) return this.missingFiles.renewPage();
    const { ToastNotificationService } = await import('../../platform/dialogs/toast-notification.service');
    const toasts = this.injector.get(ToastNotificationService);
    await toasts.showToast('login_page_dataloaderror', { color: 'warning' });
  }

  private async leave(): Promise<void> {
    this.password.set('');
    await this.menus.enable(true);
  }
}
