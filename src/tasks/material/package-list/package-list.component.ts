/*
 * Shows how far the unloading of a stop has come, opens the scan modal and lets the step finish
 * once the packages are dealt with. The list is computed from the package rows, the workflow's
 * config and the list in the store; an effect writes the result back, and the scan modal works on
 * that stored list. Changes from the modal or another screen thus come round through packageList
 * again. A second effect records the scan statistics when nothing is open and the modal is closed,
 * and finishing hands them on with the output.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  inject,
  untracked,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { isValidDate } from '../../../core/dates/date-tests';
import { secondsBetween } from '../../../core/dates/differences';
import { latestOf } from '../../../engine/hosting/latest-of';
import { WorkflowMistakesService } from '../../../expressions/services/workflow-mistakes.service';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import type { LayoutFinishedEvent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent } from '../../../layout/tasks/layout-task.component';
import { ModalController } from '../../../platform/overlays/modal-controller';
import type { ScanStats } from '../../../state/call-process/call-process-state.model';
import { SetPackageList, UpdateProcessStats } from '../../../state/call-process/call-process.actions';
import { selectPackageList, selectProcessStats } from '../../../state/call-process/call-process.selectors';
import { type PackageListEntry, PackageScanStatus } from '../../../state/call-process/package-list-entry';
import { selectInstance } from '../../../state/oxel/oxel.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { busySignal } from '../../../widgets/forms/busy-signal';
import { callsUnloadedAt, handlingFieldOf } from '../../../work/visits/package-stop';
import { SetLoadStatusService } from '../load-status/set-load-status.service';
import { packagesAt } from '../packages/packages-at';
import { generatePackageList, keepStatus } from './generate-package-list';
import type { PackageListConfig } from './package-list-config';
import { generatePieChart, getPackagesByStatus, isDone } from './package-status';

/** The packages of a call are unloaded one by one. What was done to them is kept with the call. */
@Component({
  selector: 'oxel-package-list',
  imports: [TranslocoPipe, UserTaskLayoutComponent],
  template: `
    @if (context(); as context) {
      <oxel-user-task-layout
        [layoutTemplate]="layoutTemplate()"
        [context]="context"
        (userTaskFinished)="handlefinishPackageList($event)"
      >
        @if (packageList().length) {
          <oxel-pie
            mainAfter
            content-name="Pakete"
            data-test-id="packagePie"
            [volume]="packageList().length"
            [slices]="pieSlices()"
          />
        }
        @if (packageList().length) {
          <oxel-button
            buttonGroup
            expand="block"
            data-test-id="scanButton"
            [fill]="unhandledPackages() ? 'solid' : 'outline'"
            [disabled]="isLocked() || !unscannedPackages()"
            (buttonClick)="openScanModal()"
          >
            {{ 'packagelist_button_scan' | transloco }}
            <oxel-icon slot="end" name="barcode-sharp" />
          </oxel-button>
        }
      </oxel-user-task-layout>
    }
  `,
  styleUrl: '../../../theme/page.css',
  styles: `
    oxel-button {
      min-width: calc(50% - 6px);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PackageListComponent extends LayoutTaskComponent<PackageListConfig> {
  private readonly entityData = inject(EntityDataService);
  private readonly modals = inject(ModalController);
  private readonly mistakes = inject(WorkflowMistakesService);
  private readonly loadStatus = inject(SetLoadStatusService);
  private readonly isScanning = busySignal();

  private readonly stop = latestOf(() =>
    this.entityData.selectActive({ parentGuid: this.parentGuid() }, 'Task'),
  );
  private readonly handlingField = computed(() => handlingFieldOf(this.stop()));
  private readonly rows = packagesAt(this.store, this.stop, callsUnloadedAt);

  private readonly storedList = this.store.selectSignal(selectPackageList);
  protected readonly packageList = computed((): readonly PackageListEntry[] => {
    const config = this.configs();
    if (!config) return [];
    const rows = this.rows();
    const field = this.handlingField();
    // The configured list is handed over as a function, so its filter and sorting run inside
    // orElse. The alternative is built beforehand with an empty config, without either of them.
    const packages = this.mistakes.orElse(
      () => generatePackageList(rows, config, field),
      generatePackageList(rows, {}, field),
    );
    // Fresh entries know nothing of scans, so these come from the store. Laying the stored list
    // over the same rows again gives the same result, which lets the first effect come to rest.
    return keepStatus(packages, this.storedList());
  });

  /** Nothing can be finished before the screen knows what there is to unload. */
  protected readonly unhandledPackages = computed(() => !this.configs() || !this.packageList().every(isDone));
  /**
   * A missed package still counts here, so the scan button stays usable in case it turns up.
   */
  protected readonly unscannedPackages = computed(() =>
    this.packageList().some(({ status }) => status !== PackageScanStatus.Scanned),
  );
  /**
   * The ids as one text, such as '7,9', so that two states can be compared with a plain !==.
   */
  private readonly missed = computed(() =>
    getPackagesByStatus(this.packageList(), PackageScanStatus.Missed)
      .map(({ id }) => id)
      .join(),
  );
  protected readonly pieSlices = computed(() =>
    generatePieChart(this.packageList(), {
      checkedLabel: this.configs()?.pieChartCheckedLabel || 'Entladen',
      missedLabel: this.configs()?.pieChartMissedLabel || 'Fehlt',
    }),
  );
  /**
   * disableFinishTask is set after the spread, so it overrides what the layout says. Without a
   * layout context the template renders nothing.
   */
  protected readonly context = computed(() => {
    const context = this.layoutContext();
    return context && { ...context, disableFinishTask: this.unhandledPackages() };
  });

  constructor() {
    super();
    effect(() => {
      const packages = this.packageList();
      // Before the config has arrived packageList is empty. Writing that would wipe the stored
      // statuses, and a scanned package that was never missing has its status only there.
      if (this.isLocked() || !this.stop() || !this.configs()) return;
      untracked(() => this.setPackageListState(packages));
    });
    effect(() => {
      // Opening the modal again for a missing package and closing it runs this once more, and
      // newer statistics replace the old ones. The strict comparison keeps a context without a
      // readonly flag from counting as editable.
      const isOver = !this.unhandledPackages() && !this.isScanning() && this.context()?.readonly === false;
      if (isOver) untracked(() => this.updateScanStat());
    });
  }

  protected openScanModal(): Promise<void> {
    return this.isScanning.during(async () => {
      const { PackageScanComponent } = await import('./package-scan.component');
      const modal = await this.modals.create({
        component: PackageScanComponent,
        componentProps: { packageListConfig: this.configs(), handlingField: this.handlingField() },
        cssClass: 'scanner-modal',
        animated: false,
      });
      const missedBefore = this.missed();
      await modal.present();
      await modal.onDidDismiss();
      // A visit that leaves the missing packages as they were reports nothing. '7,9' before and
      // '7' after means that 9 has turned up, which is reported.
      if (this.missed() !== missedBefore) await this.loadStatus.reportCorrection(this.parentGuid());
    });
  }

  /** The steps that follow can read how the packages were identified. */
  protected handlefinishPackageList({ output, query }: LayoutFinishedEvent): void {
    const stats = this.store.selectSnapshot(selectProcessStats);
    // The statistics are spread last, so they win over an output of the same name.
    void this.handleUserTaskFinished({ output: { ...output, ...stats }, query });
  }

  private setPackageListState(packages: readonly PackageListEntry[]): void {
    // packageList builds new arrays whenever it is computed, so the contents are compared. By
    // reference they would differ each time, and the dispatch would change packageList and run the
    // effect again without end.
    if (JSON.stringify(packages) !== JSON.stringify(this.storedList()))
      this.store.dispatch(new SetPackageList(packages));
  }

  private updateScanStat(): void {
    const scanned = getPackagesByStatus(this.packageList(), PackageScanStatus.Scanned);
    // An entry without manualMode counts as read by camera. One that was typed, or turned up on
    // another screen, goes to the manual codes; missed ones are in neither list.
    const codesOf = (isTyped: boolean) =>
      scanned.flatMap(({ identCode, manualMode = false }) => (manualMode === isTyped ? identCode : []));
    const scanStats: ScanStats = {
      scanned: codesOf(false),
      manual: codesOf(true),
      duration: this.duration(),
    };
    this.store.dispatch(new UpdateProcessStats('scanStats', scanStats));
  }

  /** Seconds since the technician came to this step. */
  private duration(): number {
    const instance = this.store.selectSnapshot(selectInstance(this.oxelActivity()?.guid));
    // Without a timestamp NaN makes an invalid date, and the duration is 0.
    const start = new Date(instance?.startTimestamp ?? Number.NaN);
    return isValidDate(start) ? secondsBetween(start, new Date()) : 0;
  }
}
