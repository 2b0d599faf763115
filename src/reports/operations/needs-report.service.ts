import { inject, Injectable } from '@angular/core';
import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { ServiceTaskBase } from '../../engine/service-tasks/service-task-base';
import { present } from '../../engine/service-tasks/present';
import { CallReports } from '../call-reports';

/** Tells whether the call has reports to fill in. */
@Injectable({ providedIn: 'root' })
export class NeedsReportService extends ServiceTaskBase {
  private readonly reports = inject(CallReports, { optional: true });

  async run(guid: string, parentGuid: string): Promise<void> {
    const reports = present(this.reports, 'needs-report');
    const isValid = (type: EnumReportType) => !(reports.convertReport(type, { parentGuid }) instanceof Error);
    this.finishTask(guid, {
      Type: 'NeedsReportOutput',
      IsValidCallReport: isValid(EnumReportType.enumreporttype_call_report),
      IsValidCustomerReport: isValid(EnumReportType.enumreporttype_customer_report),
    });
  }
}
