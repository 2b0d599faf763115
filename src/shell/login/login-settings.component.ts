import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../../platform/overlays/modal-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import { switchMap } from 'rxjs';
import { DeviceService } from '../../platform/device/device.service';
import { OxelEnvironmentToken } from '../../platform/environment/environment.token';
import { languageLabels } from '../../platform/localisation/language-labels';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { CodeScanner } from '../../platform/scanner/code-scanner';
import { ServerCheck } from './server-check';

/** Chooses the server and the language before anyone is logged in. */
@Component({
  selector: 'oxel-login-settings',
  imports: [
    IonContent,
    IonFooter,
    IonHeader,
    IonInput,
    IonSelect,
    IonSelectOption,
    IonSpinner,
    IonToolbar,
    TranslocoPipe,
  ],
  templateUrl: './login-settings.component.html',
  styleUrl: './login-settings.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginSettingsComponent {
  private readonly modals = inject(ModalController);
  private readonly localization = inject(LocalizationService);
  private readonly serverCheck = inject(ServerCheck);
  private readonly device = inject(DeviceService);
  private readonly scanner = inject(CodeScanner);

  /** The address to start from. */
  readonly serverUrl = input('');

  protected readonly address = linkedSignal(() => this.serverUrl());
  private readonly checked = toSignal(
    toObservable(this.address).pipe(switchMap((address) => this.serverCheck.check(address))),
  );
  protected readonly answer = computed(() => this.checked()?.answer);
  protected readonly isUnsecureServerUrl = computed(
    () => this.answer() === 'answers' && !isUrlSecure(this.checked()!.url),
  );

  protected readonly languages = languageLabels();
  protected readonly language = signal(this.localization.getLanguage());
  private readonly prevLocale = this.language();

  protected readonly version = inject(OxelEnvironmentToken).version;
  protected readonly deviceId = signal('');
  private isConfirmed = false;

  constructor() {
    void this.device.getDeviceId().then((id) => this.deviceId.set(id));
    // The phone's own back button cancels too.
    inject(DestroyRef).onDestroy(() => this.isConfirmed || this.changeLocale(this.prevLocale));
  }

  protected async handleScanner(): Promise<void> {
    const address = await this.scanner.scan();
    if (address) this.address.set(address);
  }

  protected changeLocale(language: string): void {
    if (!language || language === this.language()) return;
    this.language.set(language);
    void this.localization.setLanguage(language);
  }

  protected onCancel(): void {
    void this.modals.dismiss();
  }

  protected onSave(): void {
    const { answer, url: serverUrl } = this.checked()!;
    if (answer !== 'answers') return;
    this.isConfirmed = true;
    void this.modals.dismiss({ serverUrl });
  }

  protected onCopyDeviceId(): void {
    this.device.copyDeviceIdToClipboard(this.deviceId());
  }
}

function isUrlSecure(url: string): boolean {
  return url.toLowerCase().startsWith('https://');
}
