import type { EnumReportType } from '../core/entities/enums/reports/enum-report-type';
import type { EntitySelectorContext } from '../sync/data/resolve-entity-context';

/** Builds the reports of a call and sends what was entered in them. The reports' own part provides it. */
export abstract class CallReports {
  /** An error, whose message is a translation key, when the call has no report of the type. */
  abstract convertReport(type: EnumReportType, context: EntitySelectorContext): ConvertedReport | Error;
  /** Done when the requests are stored on the device. */
  abstract saveAndSendChanges(
    type: EnumReportType,
    context: EntitySelectorContext,
    pellForm: ConvertedReport['pellForm'],
  ): Promise<void>;
}

export interface ConvertedReport {
  /** The report's form; only the reports' own part looks into it. */
  readonly pellForm: unknown;
}
