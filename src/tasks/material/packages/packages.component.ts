import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  inject,
  linkedSignal,
  untracked,
  viewChild,
} from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslocoPipe } from '@jsverse/transloco';
import { EnumPackageHandlingState } from '../../../core/entities/enums/material/enum-package-handling-state';
import { latestOf } from '../../../engine/hosting/latest-of';
import { UserTaskBaseComponent } from '../../../engine/hosting/user-task-base.component';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import type { LayoutContext } from '../../../layout/model/layout-context';
import { readLayoutTemplate } from '../../../layout/model/read-layout-template';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { ToastNotificationService } from '../../../platform/dialogs/toast-notification.service';
import { ScannerAreaComponent } from '../../../platform/scanner/scanner-area.component';
import { NoteLoading, NotePreparation } from '../../../state/call-process/call-process.actions';
import { selectIsPrepared } from '../../../state/call-process/call-process.selectors';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { busySignal } from '../../../widgets/forms/busy-signal';
import { InfiniteListComponent } from '../../../widgets/infinite-list/infinite-list.component';
import { callsHandledAt, handlingFieldOf, isHandled } from '../../../work/visits/package-stop';
import { SetLoadStatusService } from '../load-status/set-load-status.service';
import { HeaderToggleService } from './header-toggle.service';
import { arrangePackages, createSkipTest, packagePie, type PackageRow } from './package-rows';
import { packagesAt } from './packages-at';
import type { PackagesConfig } from './packages-config';
import { ScanFeedbackService } from './scan-feedback.service';

const {
  package_handling_status_unhandled: unhandled,
  package_handling_status_missing: missing,
  package_handling_status_manual: manual,
  package_handling_status_scanned: scanned,
} = EnumPackageHandlingState;

/** Loads the truck at a depot, and hands packages over at a customer's. */
@Component({
  selector: 'oxel-packages',
  imports: [
    InfiniteListComponent,
    IonCheckbox,
    IonToggle,
    ScannerAreaComponent,
    TranslocoPipe,
    UserTaskLayoutComponent,
  ],
  templateUrl: './packages.component.html',
  styleUrls: ['../../../theme/page.css', './packages.component.css'],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PackagesComponent extends UserTaskBaseComponent<PackagesConfig> {
  private readonly entityData = inject(EntityDataService);
  private readonly loadStatus = inject(SetLoadStatusService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly feedback = inject(ScanFeedbackService);
  private readonly texts = inject(InterpolationService);
  private readonly list = viewChild(InfiniteListComponent);

  protected readonly config = computed((): PackagesConfig => this.configs() ?? {});
  private readonly guid = computed(() => this.oxelActivity()?.guid ?? '');
  protected readonly isReadOnly = computed(() => this.oxelActivity()?.readOnly ?? true);

  private readonly stop = latestOf(() =>
    this.entityData.selectActive({ parentGuid: this.parentGuid() }, 'Task'),
  );
  protected readonly isDepotCall = computed(() => this.stop()?.DepotStop === true);
  private readonly field = computed(() => handlingFieldOf(this.stop()));
  private readonly rows = packagesAt(this.store, this.stop, callsHandledAt);

  /** Everything that is to be handled here, also what is hidden. */
  private readonly currentPackages = computed(() =>
    arrangePackages(this.rows(), { ...this.config(), field: this.field() }),
  );
  protected readonly allPackagesHandled = computed(() => this.currentPackages().every(this.isHandled));
  private readonly isSkipping = computed(() =>
    createSkipTest(this.currentPackages(), this.config().loadingInDeliverySequence),
  );

  /** A screen that is kept begins anew with the next stop, and for whoever looks back. */
  private readonly look = computed(() => `${this.guid()} ${this.isReadOnly()}`);
  protected readonly warningActive = linkedSignal({ source: this.look, computation: () => false });
  protected readonly hideHandledPackages = linkedSignal({
    source: this.look,
    computation: () => untracked(this.config).hideLoadedPackagesInitially === true,
  });
  protected readonly isSending = busySignal();

  private readonly shownPackages = computed(() =>
    this.currentPackages().filter((row) => !this.hideHandledPackages() || !this.isHandled(row)),
  );
  protected readonly items = toObservable(this.shownPackages);
  protected readonly noItemsTranslation = computed(() => {
    if (!this.stop()) return '';
    if (!this.currentPackages().length) return 'packages_no_list_items';
    return this.warningActive() ? 'packages_all_items_handled' : 'packages_all_list_items_hidden';
  });

  private readonly mode = computed(() => this.config().allowedPackageHandlingModes);
  private readonly toggle = inject(HeaderToggleService).create(
    computed(() => ({
      guid: this.guid(),
      isOffered: this.mode() === 'manual+scanner',
      isOn: this.config().defaultPackageHandlingMode === 'scanner',
    })),
  );
  private readonly activityAtWork = this.store.selectSignal(selectCurrentActivity());
  /** The camera is off as soon as anything else takes the place of this screen. */
  protected readonly scanEnabled = computed(
    () =>
      (this.mode() === 'scanner' || this.toggle()) &&
      !this.isReadOnly() &&
      this.activityAtWork()?.guid === this.guid(),
  );

  protected readonly driverInfo = latestOf(() =>
    this.texts.selectCustomTextValue(this.config().driverInfoText, { parentGuid: this.parentGuid() }),
  );
  protected readonly headerLayout = computed(() => this.layoutOf('groupHeaderItem'));
  protected readonly itemLayout = computed(() => this.layoutOf('listItem'));

  protected readonly trackByFn = (_: number, { PurchasePackage }: PackageRow) => PurchasePackage.NR;
  protected readonly callOf = ({ Task }: PackageRow) => String(Task.Nr);
  protected readonly isHandled = ({ PurchasePackage }: PackageRow) =>
    isHandled(PurchasePackage, this.field());

  constructor() {
    super();
    effect(() => {
      const isOpen = !this.isReadOnly() && this.currentPackages().length > 0;
      if (isOpen && this.config().allPackagesPreselected) untracked(() => this.preselectPackages());
    });
  }

  protected contextOf(selectedEntityName: string, selectedEntityId: number): LayoutContext {
    return { selectedEntityName, selectedEntityId, parentGuid: this.parentGuid() };
  }

  protected pieOf({ Task }: PackageRow) {
    return packagePie(this.rows(), Task.Nr, this.field());
  }

  protected packageOutOfLoadingSequence(row: PackageRow): boolean {
    return this.config().strictSequenceLoading === true && this.isSkipping()(row);
  }

  protected isTickingDisabled(row: PackageRow): boolean {
    return this.isLocked() || this.mode() === 'scanner' || this.packageOutOfLoadingSequence(row);
  }

  protected checkGroupPackagesChecked(row: PackageRow): boolean {
    return this.packagesOfCall(row).every(this.isHandled);
  }

  protected onPackageItemChecked(row: PackageRow, isChecked: boolean): void {
    if (isChecked && this.isSkipping()(row)) this.tell('packages_skipped', 'warning');
    this.tick([row], isChecked);
  }

  protected onPackageHeaderChecked(row: PackageRow, isChecked: boolean): void {
    this.tick(this.packagesOfCall(row), isChecked);
  }

  protected handleScannedCode(code: string): void {
    const rows = this.currentPackages().filter(({ PurchasePackage }) => PurchasePackage.IdentCode === code);
    const row = rows.find((one) => !this.isScanned(one)) ?? rows.at(0);
    void this.feedback.give(this.config().scanFeedback);
    if (!row) return this.tell('packages_scannedcode_not_in_tour', 'danger');
    if (this.packageOutOfLoadingSequence(row)) return this.tell('packages_skipped', 'danger');
    const isSkipping = this.isSkipping()(row);
    // A box may hold several articles of its call under one label.
    this.setPackageStateAfterScan(
      row,
      rows.filter(({ Task }) => Task.Nr === row.Task.Nr),
    );
    if (isSkipping) this.tell('packages_skipped', 'warning');
  }

  /** With packages left the first press only shows which ones; the second reports them missing. */
  protected async confirmSendingLoadingState(): Promise<void> {
    if (!this.allPackagesHandled() && !this.warningActive()) return this.warn(true);
    this.markMissingPackages();
    await this.sendLoadingStates();
  }

  protected cancelSendingLoadingStates(): void {
    this.warn(false);
  }

  /** A stop that was reported has no second "Send": the office hears of each correction at once. */
  private tick(rows: readonly PackageRow[], isChecked: boolean): void {
    const isReported = this.isReadOnly();
    this.mark(rows, isChecked ? manual : isReported ? missing : unhandled);
    if (isReported) void this.loadStatus.reportCorrection(this.parentGuid());
  }

  private warn(isActive: boolean): void {
    this.warningActive.set(isActive);
    this.hideHandledPackages.set(isActive);
  }

  private setPackageStateAfterScan(row: PackageRow, box: readonly PackageRow[]): void {
    const { IdentCode, NR } = row.PurchasePackage;
    if (this.isScanned(row)) {
      return this.tell({ key: 'packages_already_scanned', Code: IdentCode ?? '' }, 'warning');
    }
    this.mark(box, scanned);
    // A package that is hidden has no row to scroll to.
    this.list()
      ?.scrollToElementById(`package_${NR}`)
      .catch(() => undefined);
  }

  private markMissingPackages(): void {
    this.mark(this.currentPackages().filter(this.isUntouched), missing);
  }

  private async sendLoadingStates(): Promise<void> {
    const parentGuid = this.parentGuid();
    if (!parentGuid) return;
    await this.isSending.during(async () => {
      await this.loadStatus.setLoadStatusAndUpdateCallIfNecessary(parentGuid, true);
      this.finishTask();
    });
  }

  /** Once for each stop: what the driver has changed since then stays as it is. */
  private preselectPackages(): void {
    const callNr = this.stop()?.Nr;
    if (!callNr || this.store.selectSnapshot(selectIsPrepared(callNr, 'packages'))) return;
    this.store.dispatch(new NotePreparation(callNr, 'packages'));
    this.mark(this.currentPackages().filter(this.isUntouched), manual);
  }

  private readonly isScanned = ({ PurchasePackage }: PackageRow) => PurchasePackage[this.field()] === scanned;

  private readonly isUntouched = ({ PurchasePackage }: PackageRow) => !PurchasePackage[this.field()];

  private packagesOfCall({ Task }: PackageRow): readonly PackageRow[] {
    return this.currentPackages().filter((row) => row.Task.Nr === Task.Nr);
  }

  /** Until a stop is reported the server knows nothing of the marks. */
  private mark(rows: readonly PackageRow[], state: EnumPackageHandlingState): void {
    const stop = this.stop();
    if (!stop) return;
    const calls = rows.map(({ Task }) => Task.Nr);
    this.store.dispatch(
      stop.DepotStop ? new NoteLoading(stop.Nr, calls) : new NotePreparation(stop.Nr, 'packages'),
    );
    const packages = rows.map(({ PurchasePackage }) => PurchasePackage.NR);
    this.entityData.draft('PurchasePackage', packages, { [this.field()]: state });
  }

  private tell(
    text: Parameters<ToastNotificationService['showToast']>[0],
    color: 'warning' | 'danger',
  ): void {
    void this.toasts.showToast(text, { color });
  }

  private layoutOf(role: string) {
    return readLayoutTemplate(this.oxelActivity()?.layoutTemplates?.[role]);
  }
}
