import { inject, Injectable } from '@angular/core';
import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { ServiceTaskBase } from '../../engine/service-tasks/service-task-base';
import type { CurrentActivity } from '../../state/oxel/activity.selectors';
import { type AddRequestData, RequestService } from '../../sync/queue/request.service';
import { ReportDataService } from '../data/report-data.service';
import { noReport } from '../templates/converted-report';
import { ReportTemplateConverter } from '../templates/report-template-converter';

/** By the option that wants it sent. */
const reportTypes = {
  sendCallReport: EnumReportType.enumreporttype_call_report,
  sendCustomerReport: EnumReportType.enumreporttype_customer_report,
};

/** Sends what was entered in the reports of the call. */
@Injectable({ providedIn: 'root' })
export class SendReportDataService extends ServiceTaskBase {
  private readonly converter = inject(ReportTemplateConverter);
  private readonly reportData = inject(ReportDataService);
  private readonly requests = inject(RequestService);

  async run(_guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    const { configs } = task;
    if (!configs) throw new Error('SendReportData: no configuration');
    const wanted = Object.entries(reportTypes).filter(([option]) => configs[option] === true);
    const created = await Promise.all(wanted.map(([, type]) => this.createRequests(type, parentGuid)));
    const requests = created.flat();
    await this.reportAndFinish(task, () => requests.length && this.requests.addRequests(requests));
  }

  /** Also of a report whose template the office has taken away since it was filled in. */
  createRequests(type: EnumReportType, parentGuid: string): Promise<readonly AddRequestData[]> {
    const report = this.converter.convertReport(type, { parentGuid });
    return this.reportData.createRequests(type, { parentGuid }, report instanceof Error ? noReport : report);
  }
}
