import { inject, Injectable } from '@angular/core';
import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { ServiceTaskBase } from '../../engine/service-tasks/service-task-base';
import type { CurrentActivity } from '../../state/oxel/activity.selectors';
import { ReportDataService } from '../data/report-data.service';
import { ReportTemplateConverter } from '../templates/report-template-converter';

/** Sends what was entered in the reports of the call. */
@Injectable({ providedIn: 'root' })
export class SendReportDataService extends ServiceTaskBase {
  private readonly converter = inject(ReportTemplateConverter);
  private readonly reportData = inject(ReportDataService);

  async run(guid: string, parentGuid: string, { configs }: CurrentActivity): Promise<void> {
    if (!configs) throw new Error('SendReportData: no configuration');
    if (configs['sendCallReport'] === true)
      await this.send(EnumReportType.enumreporttype_call_report, parentGuid);
    if (configs['sendCustomerReport'] === true)
      await this.send(EnumReportType.enumreporttype_customer_report, parentGuid);
    this.finishTask(guid);
  }

  /** A call without a report of the type has nothing to send. */
  private async send(type: EnumReportType, parentGuid: string): Promise<void> {
    const report = this.converter.convertReport(type, { parentGuid });
    if (!(report instanceof Error)) await this.reportData.saveAndSendChanges(type, { parentGuid }, report);
  }
}
