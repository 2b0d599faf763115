import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  Injector,
  resource,
  signal,
  type Type,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../../platform/overlays/modal-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import { EnumDistanceUnit } from '../../core/entities/enums/reports/enum-distance-unit';
import { DeviceService } from '../../platform/device/device.service';
import { AlertService } from '../../platform/dialogs/alert.service';
import { OxelEnvironmentToken } from '../../platform/environment/environment.token';
import { languageLabels } from '../../platform/localisation/language-labels';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { closeDialogs } from '../../platform/overlays/close-dialogs';
import { LaunchNavigatorBridge } from '../../platform/plugins/launch-navigator/launch-navigator-bridge';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { selectApp } from '../../state/app/app.selectors';
import { FileLogService } from '../../storage/log/file-log.service';
import { RequestService } from '../../sync/queue/request.service';
import { DoLogoutService } from '../../tasks/device/connection/do-logout.service';
import { busySignal } from '../../widgets/forms/busy-signal';
import { ChoicesOverFieldDirective } from '../../widgets/forms/choices-over-field.directive';
import { ProblemReport } from './problem-report';

/** One thing that the technician can choose; it takes effect at once. */
interface Setting {
  readonly testId: string;
  readonly label: string;
  readonly placeholder?: string;
  readonly value: string | number;
  readonly options: readonly (readonly [value: string | number, label: string])[];
  readonly change: (value: string) => void;
}

const pictureQualities: readonly (readonly [quality: number, label: string])[] = [
  [10, 'settings_picture_quality_min'],
  [25, 'settings_picture_quality_low'],
  [50, 'settings_picture_quality_medium'],
  [75, 'settings_picture_quality_high'],
  [100, 'settings_picture_quality_max'],
];

/** The settings of this device, and help when something goes wrong. */
@Component({
  selector: 'oxel-settings',
  imports: [
    ChoicesOverFieldDirective,
    IonContent,
    IonHeader,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    IonSelect,
    IonSelectOption,
    IonToolbar,
    TranslocoPipe,
  ],
  templateUrl: './settings.page.html',
  styleUrl: './settings.page.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SettingsPage {
  private readonly store = inject(Store);
  private readonly appSettings = inject(AppSettingsService);
  private readonly localization = inject(LocalizationService);
  private readonly device = inject(DeviceService);
  private readonly navigator = inject(LaunchNavigatorBridge);
  private readonly injector = inject(Injector);
  private readonly modals = inject(ModalController);
  private readonly navigation = inject(NavController);
  private readonly outlet = inject(IonRouterOutlet, { optional: true });
  private readonly alerts = inject(AlertService);
  private readonly logFile = inject(FileLogService);

  protected readonly page = signal<'appSettings' | 'maintenance'>('appSettings');
  protected readonly isBusy = busySignal();
  protected readonly version = inject(OxelEnvironmentToken).version;
  protected readonly deviceId = resource({ loader: () => this.ask(this.device.getDeviceId(), '') });

  private readonly language = toSignal(this.localization.translationChanged, { initialValue: '' });
  private readonly pictureQuality = this.store.selectSignal(selectApp.pictureQuality);
  private readonly distanceUnit = this.store.selectSignal(selectApp.distanceUnit);
  private readonly navigationApp = this.store.selectSignal(selectApp.navigationApp);
  private readonly navigationApps = resource({
    loader: () => this.ask(this.navigator.availableApps(), {}),
    defaultValue: {},
  });

  protected readonly settings = computed((): readonly Setting[] => [
    {
      testId: 'settingsLocaleSelect',
      label: 'settings_page_label_locale',
      placeholder: 'settings_locale_placeholder',
      value: this.language(),
      options: languageLabels(),
      change: (language) => void this.localization.setLanguage(language),
    },
    {
      testId: 'settingsPictureQualitySelect',
      label: 'settings_page_label_picture_quality',
      placeholder: 'settings_picture_quality_placeholder',
      value: this.pictureQuality(),
      options: this.translated(pictureQualities),
      change: (quality) => (this.appSettings.pictureQuality = Number(quality)),
    },
    ...this.navigationSetting(),
    {
      testId: 'settingsDistanceUnitSelect',
      label: 'settings_page_label_distance_unit',
      value: this.distanceUnit(),
      options: this.translated([
        [EnumDistanceUnit.enumdistanceunit_kilometer, 'enumdistanceunit_kilometer'],
        [EnumDistanceUnit.enumdistanceunit_miles, 'enumdistanceunit_miles'],
      ]),
      change: (unit) => (this.appSettings.distanceUnit = Number(unit)),
    },
  ]);

  /** A browser goes back also below what is open. */
  ionViewWillLeave(): void {
    void closeDialogs();
  }

  protected switchPage(page: unknown): void {
    if (page === 'appSettings' || page === 'maintenance') this.page.set(page);
  }

  /** Said here, since the field itself doesn't notice when the texts of its options change with the language. */
  protected chosenText({ options, value }: Setting): string | undefined {
    return options.find(([option]) => option === value)?.[1];
  }

  /** A page that was opened by its address has none before it. */
  protected goBack(): void {
    if (this.outlet?.canGoBack()) this.navigation.back();
    else void this.navigation.navigateBack('/root-process');
  }

  protected async openChangePasswordModal(): Promise<void> {
    await this.open((await import('./change-password.component')).ChangePasswordComponent);
  }

  protected async openLicenseModal(): Promise<void> {
    await this.open((await import('./legal.component')).LegalComponent, false);
  }

  protected onCopyDeviceId(): void {
    this.device.copyDeviceIdToClipboard(this.deviceId.value() ?? '');
  }

  protected sendProblem(): Promise<void> {
    return this.isBusy.during(() => this.injector.get(ProblemReport).send());
  }

  protected resetDatabase(): Promise<void> {
    return this.isBusy.during(async () => {
      if (await this.alerts.yesNo('settings_page_dialog_reset_database')) await this.doResetDatabase();
    });
  }

  /** What still waits for the server is lost with the rest: the log is where it can be found again. */
  private async doResetDatabase(): Promise<void> {
    this.logFile.writeLogMessage(JSON.stringify(this.injector.get(RequestService).getRequests()));
    await this.logFile.flush();
    await this.injector.get(DoLogoutService).logout('everything');
  }

  /** Absent where there is no such app. */
  private navigationSetting(): readonly Setting[] {
    const options = Object.entries(this.navigationApps.value());
    if (!options.length) return [];
    return [
      {
        testId: 'settingsNavigationAppSelect',
        label: 'settings_page_label_navigation_app',
        value: this.navigationApp(),
        options,
        change: (app) => (this.appSettings.navigationApp = app),
      },
    ];
  }

  private translated(options: readonly (readonly [number, string])[]): Setting['options'] {
    this.language();
    return options.map(([value, label]) => [value, this.localization.translate(label)]);
  }

  /** What the device doesn't tell is missing here, and nothing else. */
  private ask<Answer>(answer: Promise<Answer>, none: Answer): Promise<Answer> {
    return answer.catch((error: unknown) => {
      this.logFile.writeLogError(error, 'settings');
      return none;
    });
  }

  private async open(component: Type<unknown>, animated = true): Promise<void> {
    const modal = await this.modals.create({ component, animated });
    await modal.present();
  }
}
