/*
 * Leads through the stored package list one package at a time, marks them as scanned or missing
 * and closes itself when the work is done. Codes and answers end in setPackageStatus, which
 * updates the stored list and, where a miss is involved, the package record. The changed list
 * comes back through the subscription in the constructor, which after a pause moves on to the next
 * package and decides on closing. The methods that mark a package therefore don't move on after
 * it.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import { auditTime, delay, skip } from 'rxjs';
import { EnumPackageHandlingState } from '../../../core/entities/enums/material/enum-package-handling-state';
import { AlertService } from '../../../platform/dialogs/alert.service';
import {
  type ToastColor,
  ToastNotificationService,
} from '../../../platform/dialogs/toast-notification.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { ScannerAreaComponent } from '../../../platform/scanner/scanner-area.component';
import { UpdatePackageStatus } from '../../../state/call-process/call-process.actions';
import { selectPackageList } from '../../../state/call-process/call-process.selectors';
import { type PackageListEntry, PackageScanStatus } from '../../../state/call-process/package-list-entry';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import type { HandlingField } from '../../../work/visits/package-stop';
import type { PackageListConfig } from './package-list-config';
import { firstToDo, generatePieChart, isDone, nextToDo } from './package-status';

/** So long a package stays in view after something has happened to it. */
const timeToLook = 1000;
const minimumLength = 4;

const { package_handling_status_missing: missing, package_handling_status_scanned: scanned } =
  EnumPackageHandlingState;

const statusTexts = {
  [PackageScanStatus.Untreated]: { text: 'Bitte die PID scannen', color: undefined, icon: undefined },
  [PackageScanStatus.Missed]: { text: 'PID als Mangelmenge markiert', color: 'warning', icon: 'warning' },
  [PackageScanStatus.Scanned]: { text: 'PID wurde markiert', color: 'success', icon: 'checkmark-circle' },
};

/** Says where the next package stands, and takes its code by the camera or by its last characters. */
@Component({
  selector: 'oxel-package-scan',
  imports: [
    IonHeader,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    IonToolbar,
    ScannerAreaComponent,
    TranslocoPipe,
  ],
  templateUrl: './package-scan.component.html',
  styleUrl: './package-scan.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PackageScanComponent {
  private readonly store = inject(Store);
  private readonly modals = inject(ModalController);
  private readonly alerts = inject(AlertService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly entityData = inject(EntityDataService);

  readonly packageListConfig = input<PackageListConfig>({});
  readonly handlingField = input<HandlingField>('deliveryPackageHandlingState');

  protected readonly scanner = viewChild.required(ScannerAreaComponent);
  protected readonly minimumLength = minimumLength;
  protected readonly placeholder = `Die letzten ${minimumLength} Stellen der PID`;

  protected readonly packages = this.store.selectSignal(selectPackageList);
  /**
   * Read once while the modal is created and not a signal, as it has to keep the state at opening.
   * This field and chosen both read packages, so packages must be initialised before them.
   */
  private readonly untreatedPackagesAtModalOpen = !this.packages().every(isDone);

  /** As it was when it came into view. */
  private readonly chosen = signal(firstToDo(this.packages()));
  /**
   * chosen keeps an old copy, so the present status is looked up by id in the stored list.
   */
  protected readonly currentPackage = computed(() =>
    this.packages().find(({ id }) => id === this.chosen()?.id),
  );
  protected readonly status = computed(() => {
    const { status = PackageScanStatus.Untreated } = this.currentPackage() ?? {};
    return { ...statusTexts[status], isMissed: status === PackageScanStatus.Missed };
  });
  /** One at a time: the last one slides out while the next one comes in. */
  protected readonly slides = computed(() => {
    const current = this.currentPackage();
    return current ? [current] : [];
  });

  protected readonly handledPackagesVolume = computed(() => this.packages().filter(isDone).length);
  protected readonly pieItems = computed(() => generatePieChart(this.packages()));

  /**
   * Follows the config until switchScan sets it; a new config value sets it back.
   */
  protected readonly isCameraOn = linkedSignal(() => !this.packageListConfig().startInManualMode);
  protected readonly autocompleteOptions = computed(() =>
    Object.fromEntries(this.packages().map(({ identCode }) => [identCode, identCode])),
  );
  /**
   * Codes of digits only, such as '1234', bring up the number keys; one code like 'A1234' among
   * them is enough for the full keyboard.
   */
  protected readonly autocompleteInputMode = computed(() =>
    this.packages().every(({ identCode }) => /^\d*$/.test(identCode)) ? 'numeric' : 'text',
  );

  constructor() {
    // select emits the present list at once, which skip(1) drops. Two packages in one box cause
    // two dispatches in a row; auditTime(0) lets only the last through, so the box moves the view
    // on once, a second later.
    this.store
      .select(selectPackageList)
      // What happens to a whole box is one change.
      .pipe(skip(1), auditTime(0), delay(timeToLook), takeUntilDestroyed())
      .subscribe(() => {
        this.skipPackage();
        if (this.shouldScanModalAutoClose()) this.closeModal();
      });
  }

  protected switchScan(mode: unknown): void {
    this.isCameraOn.set(mode === 'camera');
  }

  protected handleScannedCode(code: string, isTyped = false): void {
    // A box may hold several articles under one label.
    const box = this.packages().filter(({ identCode }) => identCode === code);
    if (box.length) this.handlePackageStatusChange(box, isTyped);
    else this.handleInvalidValue(code);
  }

  protected handleInvalidValue(code: string): void {
    this.tell(code, this.packageListConfig().codeNotFound, 'warning');
  }

  protected async presentMissingAlert(): Promise<void> {
    // One that has just been scanned can still be seen, but isn't missing.
    if (this.currentPackage()?.status === PackageScanStatus.Scanned) this.skipPackage();
    // Read only now, as skipPackage may have changed it. The question and the mark then use this
    // one entry, even if the view moves on while the dialog is open.
    const entry = this.currentPackage();
    if (!entry) return;
    const isMissing = await this.alerts.yesNo(this.packageListConfig().codeMissedQuery ?? '', {
      header: entry.identCode,
      noTranslation: true,
      cssClass: this.isCameraOn() ? 'alert-within-scanner' : undefined,
    });
    if (!isMissing) return;
    this.setPackageStatus(entry, PackageScanStatus.Missed, false);
    this.tell(entry.identCode, this.packageListConfig().codeMissed, 'warning');
  }

  protected skipPackage(): void {
    const current = this.chosen();
    // Hands over the old copy, not currentPackage: by its difference from the list nextToDo can
    // tell that the package was dealt with while in view, and then starts at the top again.
    if (current) this.chosen.set(nextToDo(this.packages(), current));
  }

  protected closeModal(): void {
    void this.modals.dismiss();
  }

  private handlePackageStatusChange(box: readonly PackageListEntry[], isTyped: boolean): void {
    const { codeAlreadyScanned, codeScanned, missedCodeScanned } = this.packageListConfig();
    const [{ identCode }] = box;
    // A box scanned in part still gets its remaining packages marked; only a box with none left is
    // reported as scanned already.
    const left = box.filter(({ status }) => status !== PackageScanStatus.Scanned);
    if (!left.length) return this.tell(identCode, codeAlreadyScanned, 'note');
    // The first package left decides on the one message for the whole box.
    const wasMissed = left[0].status === PackageScanStatus.Missed;
    for (const entry of left) this.setPackageStatus(entry, PackageScanStatus.Scanned, isTyped);
    this.tell(identCode, wasMissed ? missedCodeScanned : codeScanned, 'success');
  }

  private setPackageStatus(entry: PackageListEntry, status: PackageScanStatus, manualMode: boolean): void {
    // This and the draft below belong in one synchronous step. If the list screen saw Missed in
    // the store without the mark in the record, keepStatus would take the package for found again
    // and make it Scanned.
    this.store.dispatch(new UpdatePackageStatus(entry.id, { status, manualMode }));
    // What is missing concerns the bill and the report, too.
    const isMissed = status === PackageScanStatus.Missed;
    // An untreated package that gets scanned changes the stored list only. One that was missed
    // must also lose its mark in the record, or keepStatus would set it to Missed again.
    if (!isMissed && entry.status !== PackageScanStatus.Missed) return;
    const mark = { [this.handlingField()]: isMissed ? missing : scanned };
    this.entityData.draft('PurchasePackage', [Number(entry.id)], mark);
  }

  /** With missing packages it stays open for who came to look for them. */
  private shouldScanModalAutoClose(): boolean {
    const packages = this.packages();
    const isComplete = packages.every(({ status }) => status === PackageScanStatus.Scanned);
    // Opened with an untreated package, the modal closes at Scanned and Missed. Opened in just
    // that state, it stays until the missed one is scanned as well.
    return isComplete || (this.untreatedPackagesAtModalOpen && packages.every(isDone));
  }

  /**
   * Where the workflow gives no text, the message is the code with its colon, as in 'A1234: '.
   */
  private tell(code: string, text = '', color: ToastColor): void {
    const options = { color, noTranslation: true, cssClass: 'has-left-spacing' };
    void this.toasts.showToast(`${code}: ${text}`, options);
  }
}
