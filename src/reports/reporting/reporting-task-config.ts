import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';

/** What a workflow says of the screen. What it leaves out counts as not wanted. */
export interface ReportingTaskConfig {
  readonly reportType?: EnumReportType;
  /** Saving hands the report to the server too. */
  readonly sendOnSave?: boolean;
  /** Next keeps on the device what is still incomplete. */
  readonly saveInvalidReport?: boolean;
  /** From when on the report can only be looked at: once it is sent, or once the call is done. */
  readonly reportFixation?: 'afterTransmission' | 'afterCallCompletion';
  readonly saveButtonLabel?: WorkflowText;
  readonly nextButtonLabel?: WorkflowText;
}

/** For a workflow that says nothing at all. */
export const defaultReportingConfig: ReportingTaskConfig = {
  reportType: EnumReportType.enumreporttype_call_report,
  sendOnSave: true,
  saveInvalidReport: false,
  reportFixation: 'afterCallCompletion',
};
