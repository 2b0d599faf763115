/*
 * Answers a service task by trying to convert the call report and the customer report of the
 * parent and telling for each whether that worked.
 */
import { inject, Injectable } from '@angular/core';
import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { ServiceTaskBase } from '../../engine/service-tasks/service-task-base';
import { ReportTemplateConverter } from '../templates/report-template-converter';

/** Tells whether the call has reports to fill in. */
@Injectable({ providedIn: 'root' })
export class NeedsReportService extends ServiceTaskBase {
  private readonly converter = inject(ReportTemplateConverter);

  async run(guid: string, parentGuid: string): Promise<void> {
    // An Error handed back, not thrown, is what marks a report as invalid; the converted report
    // itself isn't kept.
    const isValid = (type: EnumReportType) =>
      !(this.converter.convertReport(type, { parentGuid }) instanceof Error);
    this.finishTask(guid, {
      Type: 'NeedsReportOutput',
      IsValidCallReport: isValid(EnumReportType.enumreporttype_call_report),
      IsValidCustomerReport: isValid(EnumReportType.enumreporttype_customer_report),
    });
  }
}
