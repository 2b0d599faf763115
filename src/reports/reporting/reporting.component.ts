import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  ElementRef,
  inject,
  signal,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { latestOf } from '../../engine/hosting/latest-of';
import { UserTaskBaseComponent } from '../../engine/hosting/user-task-base.component';
import { InterpolationService } from '../../expressions/services/interpolation.service';
import { UserTaskLayoutFormService } from '../../layout/form/user-task-layout-form.service';
import type { LayoutContext } from '../../layout/model/layout-context';
import { UserTaskLayoutComponent } from '../../layout/screen/user-task-layout.component';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { selectQueueStatus } from '../../state/app/app.selectors';
import { selectEntitySlices } from '../../state/entities/entities.selectors';
import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';
import { FileLogService } from '../../storage/log/file-log.service';
import { nameOfReport } from '../../sync/answers/given-up-text';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { findInputsWithoutPlace } from '../data/find-place';
import { OpenReports } from '../data/open-reports';
import { busySignal } from '../../widgets/forms/busy-signal';
import { ReportDataService } from '../data/report-data.service';
import { labelIn, layoutOf, presetsIn } from '../templates/report-layout';
import { ReportTemplateConverter } from '../templates/report-template-converter';
import { askBeforeSaving, askWhetherToSave, tellIncomplete } from './ask-before-saving';
import { filledInValues, isSigned } from './filled-in-values';
import { defaultReportingConfig, type ReportingTaskConfig } from './reporting-task-config';
import { showField } from './show-field';

const emptyLayout = layoutOf([]);
const reportSide = 'var(--report-side, var(--size-L))';

/** The report at the end of a call: filled in, signed, saved on the device and handed to the server. */
@Component({
  selector: 'oxel-reporting',
  imports: [TranslocoPipe, UserTaskLayoutComponent],
  templateUrl: './reporting.component.html',
  styleUrl: './reporting.component.css',
  providers: [UserTaskLayoutFormService],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReportingComponent extends UserTaskBaseComponent<ReportingTaskConfig> {
  private readonly converter = inject(ReportTemplateConverter);
  private readonly reportData = inject(ReportDataService);
  private readonly openReports = inject(OpenReports);
  private readonly entityData = inject(EntityDataService);
  private readonly layoutForm = inject(UserTaskLayoutFormService);
  private readonly texts = inject(InterpolationService);
  private readonly localization = inject(LocalizationService);
  private readonly dialogs = inject(AlertService);
  private readonly logFile = inject(FileLogService);
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private readonly config = computed(() => this.configs() ?? defaultReportingConfig);
  private readonly reportType = computed(
    () => this.config().reportType ?? EnumReportType.enumreporttype_none,
  );
  private readonly place = computed(() => ({ parentGuid: this.parentGuid() }));

  private readonly templates = this.store.selectSignal(
    selectEntitySlices(['ReportTemplateData', 'ReportMapping', 'Report']),
  );

  /**
   * Made once for each activity: what the office changes meanwhile is for the next report. Only one that is missing is
   * looked for again, as soon as the office has designed it.
   */
  private readonly conversion = computed(() => {
    const [activity, type, place] = [this.currentActivity()?.guid, this.reportType(), this.place()];
    if (!activity) return null;
    const conversion = untracked(() =>
      this.converter.convertReport(type, place, this.openReports.has(activity)),
    );
    if (conversion instanceof Error) void [this.templates(), this.call()];
    return conversion;
  });
  private readonly report = computed(() => {
    const conversion = this.conversion();
    return conversion instanceof Error ? null : conversion;
  });
  /** A translation key that says why there is nothing to fill in. */
  protected readonly error = computed(() => {
    const conversion = this.conversion();
    return conversion instanceof Error ? conversion.message : null;
  });
  protected readonly contentConfig = {
    contentPadding: { paddingLeft: reportSide, paddingRight: reportSide },
  };
  protected readonly layout = computed(() => this.report()?.layout ?? emptyLayout);

  private readonly call = latestOf(() => this.entityData.selectActive(this.place(), 'Task'));
  private readonly sendings = signal(0);
  /** What the server refuses in the end can be changed again. */
  private readonly queue = inject(Store).selectSignal(selectQueueStatus);
  /** The report can only be looked at. */
  protected readonly isDisabled = computed(() => {
    this.sendings();
    this.queue();
    // It changes when the step is done.
    const step = this.oxelActivity()?.guid ?? '';
    const call = this.call();
    if (!call) return false;
    return this.config().reportFixation === 'afterTransmission'
      ? this.reportData.isTransmitted(call.Nr, this.reportType())
      : (call.Status ?? 0) >= EnumTaskStatus.task_status_06_done && !this.openReports.has(step);
  });

  protected readonly context = computed((): LayoutContext => {
    const { name, impl, guid } = this.oxelActivity() ?? {};
    return {
      ...this.place(),
      readonly: this.isDisabled(),
      activityName: name,
      activityImpl: impl,
      activityGuid: guid,
    };
  });

  protected readonly isValid = this.layoutForm.isValid;
  protected readonly wasIncomplete = signal(false);
  protected readonly isBusy = busySignal();

  private readonly language = toSignal(this.localization.translationChanged);
  protected readonly saveLabel = computed(() =>
    this.labelOf(this.config().saveButtonLabel, 'reporting_save_button_label'),
  );
  protected readonly nextLabel = computed(() =>
    this.labelOf(this.config().nextButtonLabel, 'global_continue'),
  );

  constructor() {
    super();
    const reports = this.store.selectSignal(selectEntitySlices(['ReportData']));
    effect(() => {
      reports();
      untracked(() => this.catchUp());
    });
  }

  /** The form is new: what was saved comes back. */
  protected fillIn(): void {
    this.wasIncomplete.set(false);
    const [report, call] = [this.report(), this.call()];
    if (!report || !call) return;
    // What was typed and never saved is no part of a closed report.
    if (this.isDisabled()) this.layoutForm.form.markAsPristine();
    else this.openReports.add(this.oxelActivity()?.guid ?? '', call.Nr);
    // Fields that follow the call stay as they were seen only for who has signed.
    if (!isSigned(this.layoutForm.form, report.pellForm))
      for (const id of presetsIn(report.layout).keys()) this.layoutForm.controlOf(id)?.markAsPristine();
    const values = this.reportData.savedValues(this.reportType(), this.place(), report);
    this.layoutForm.fillIn(values);
    if (!this.reportData.isFilledInHere(call.Nr, this.reportType())) this.layoutForm.share(values);
  }

  /** A colleague may have reported on the same call. What is stored here hides that until it has to give way. */
  private catchUp(): void {
    const [report, call] = [this.report(), this.call()];
    if (!report || !call || this.reportData.isFilledInHere(call.Nr, this.reportType())) return;
    if (this.isDisabled()) this.fillIn();
    else this.layoutForm.catchUp(this.reportData.savedValues(this.reportType(), this.place(), report));
  }

  protected save(): Promise<void> {
    return this.carryOut(() => this.saveData());
  }

  protected async goOn(): Promise<void> {
    // The office may have taken the call away while the report was open.
    if (this.isDisabled() || !this.report() || !this.call()) return this.finishTask();
    const activity = this.currentActivity();
    await this.carryOut(async () => {
      await this.saveData();
      // Meanwhile another step may have come; that one isn't finished.
      if (activity === this.currentActivity()) this.finishTask();
    });
  }

  /** Saves what was changed: in a step that is done, nobody presses "Next" any more. */
  async leave(): Promise<boolean> {
    // A second tap is quicker than the question that the first one opens.
    if (this.isBusy()) return false;
    if (this.isDisabled() || !this.layoutForm.hasChanges) return true;
    if (!this.isValid()) {
      this.showWhatIsMissing();
      return tellIncomplete(this.dialogs);
    }
    await this.carryOut(
      () => this.saveData(),
      () => askWhetherToSave(this.dialogs, this.localization),
    );
    return true;
  }

  /** @param isMeant asks the technician before he saves for good */
  private async carryOut(
    action: () => Promise<void>,
    isMeant = () => askBeforeSaving(this.dialogs),
  ): Promise<void> {
    if (!this.isValid()) return this.showWhatIsMissing();
    await this.isBusy.during(async () => {
      try {
        if (!this.isFinalSave() || (await isMeant())) await action();
      } catch (error) {
        this.logFile.writeLogError(error, 'saving the report failed');
        await this.dialogs.alert('reporting_unexpected_error');
      }
    });
  }

  /** Nothing can be changed any more once this has been saved. */
  private isFinalSave(): boolean {
    const { reportFixation, sendOnSave } = this.config();
    return reportFixation === 'afterTransmission' && sendOnSave === true;
  }

  private async saveData(): Promise<void> {
    const [report, call] = [this.report(), this.call()];
    if (!report) return;
    // What the office has got once isn't left as it was then.
    const isSent = !!call && this.reportData.isTransmitted(call.Nr, this.reportType());
    this.keepOnDevice();
    if (this.config().sendOnSave !== true && !isSent) return;
    await this.reportData.saveAndSendChanges(this.reportType(), this.place(), report);
    this.sendings.update((count) => count + 1);
  }

  private keepOnDevice(): void {
    const report = this.report();
    if (!report) return;
    const values = filledInValues(this.layoutForm.form, report.pellForm);
    this.reportData.updateReportData(values, this.reportType(), this.place(), report);
    this.layoutForm.settle(this.reportData.savedValues(this.reportType(), this.place(), report));
    this.tellOfLosses(findInputsWithoutPlace(values, report));
  }

  /** What can be seen on the screen and won't reach the office, as the data of its template lacks a row for it. */
  private tellOfLosses(inputs: readonly string[]): void {
    const lost = inputs.filter((id) => this.layoutForm.controlOf(id)?.enabled);
    if (!lost.length) return;
    this.logFile.writeLogMessage(`report: the template's data has no place for ${lost.join(', ')}`);
    const names = lost.map((id) => labelIn(this.layout(), id) || id).join(', ');
    void this.dialogs.alert('worker_journal_refresh_warning_text', nameOfReport(this.reportType()), names);
  }

  private showWhatIsMissing(): void {
    this.layoutForm.form.markAllAsTouched();
    this.wasIncomplete.set(true);
    if (this.config().saveInvalidReport === true) this.keepOnDevice();
    const [name] = Object.entries(this.layoutForm.form.controls).find(([, { invalid }]) => invalid) ?? [];
    if (name) showField(this.page, name);
  }

  private labelOf(text: WorkflowText | undefined, key: string): string {
    this.language();
    return Array.isArray(text) && text.length
      ? this.texts.getCustomTextValue(text, this.place())
      : this.localization.translate(key);
  }
}
