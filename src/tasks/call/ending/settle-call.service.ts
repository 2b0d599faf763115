import { inject, Injectable, Injector } from '@angular/core';
import type { EnumReportType } from '../../../core/entities/enums/reports/enum-report-type';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { WayBackService } from '../../../engine/service-tasks/way-back.service';
import { AlertService } from '../../../platform/dialogs/alert.service';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import { findProcess } from '../../../state/oxel/instances';
import { selectInstances } from '../../../state/oxel/oxel.selectors';
import { type AddRequestData, RequestService } from '../../../sync/queue/request.service';
import { ServiceTimerService } from '../services/timer/service-timer.service';
import { isReport, type UnsentEntry, UnsentEntriesService } from './unsent-entries.service';

/**
 * The last step of a call that is done while only this device has something of it. Reports go to the office by themselves;
 * what only a step of the workflow could have sent is named, and the technician can go back to it.
 */
@Injectable({ providedIn: 'root' })
export class SettleCallService extends ServiceTaskBase {
  private readonly injector = inject(Injector);
  private readonly entries = inject(UnsentEntriesService);
  private readonly timer = inject(ServiceTimerService);
  private readonly requests = inject(RequestService);
  private readonly alerts = inject(AlertService);
  private readonly wayBack = inject(WayBackService);

  async run(guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    if (!(await this.timer.finishOnCall(parentGuid))) return this.wayBack.goBack(guid, parentGuid);
    const left = this.findLeft(parentGuid);
    const lost = left.filter((entry) => !isReport(entry));
    if (lost.length && !(await this.isAgreedToLose(lost))) {
      // An event may have led on while the question was open.
      if (!this.isLeft(task)) this.wayBack.goBack(guid, parentGuid);
      return;
    }
    const reports = await this.createReports(parentGuid, left.filter(isReport));
    await this.reportAndFinish(task, () => {
      this.entries.discard(lost);
      return reports.length && this.requests.addRequests(reports);
    });
  }

  private findLeft(parentGuid: string): readonly UnsentEntry[] {
    const process = findProcess(this.store.selectSnapshot(selectInstances), parentGuid);
    return process ? this.entries.leftIn(process) : [];
  }

  private async isAgreedToLose(lost: readonly UnsentEntry[]): Promise<boolean> {
    const answer = await this.alerts.answerTo('worker_journal_refresh_warning_text', {
      header: 'global_title_warning',
      details: this.entries.describe(lost),
      buttons: [
        { text: 'global_back', role: 'cancel' },
        { text: 'global_continue', role: 'confirm' },
      ],
      backdropDismiss: false,
    });
    return answer === 'confirm';
  }

  private async createReports(
    parentGuid: string,
    left: readonly UnsentEntry[],
  ): Promise<readonly AddRequestData[]> {
    if (!left.length) return [];
    const { SendReportDataService } = await import('../../../reports/operations/send-report-data.service');
    const sending = this.injector.get(SendReportDataService);
    const types = new Set(left.map(({ record }) => record?.fields['Type'] as EnumReportType));
    return (await Promise.all([...types].map((type) => sending.createRequests(type, parentGuid)))).flat();
  }
}
