import { inject, Injectable } from '@angular/core';
import type { ReportData } from '../../core/entities/entity-types';
import { groupBy } from '../../core/utility/records/lists';
import { omitKeys } from '../../core/utility/records/records';
import { isDefined } from '../../core/utility/values/type-tests';
import { AlertService } from '../../platform/dialogs/alert.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { AnswerHandler } from '../../sync/answers/answer-handler';
import { nameOfReport } from '../../sync/answers/given-up-text';
import { getLocalChangeNrs } from '../../sync/answers/local-change-numbers';
import type { WorkCompanion } from '../../sync/authentication/work-companion';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { ReportServiceErrorCode } from '../../sync/messages/documents/report-service-error-code';
import { RequestQueue } from '../../sync/queue/request-queue';
import type { RequestQueueItem, RequestResponse } from '../../sync/queue/request-queue-item';
import { hasArrived } from '../data/has-arrived';
import { ReportDataService } from '../data/report-data.service';
import { ReportVersions } from '../data/report-versions';

/**
 * The rows of a report stay on the device until a synchronisation has brought later ones of the server, be it its own: nobody
 * who opens it in between finds it empty.
 */
@Injectable({ providedIn: 'root' })
export class ReportDataAnswers extends AnswerHandler implements WorkCompanion {
  private readonly entityData = inject(EntityDataService);
  private readonly reportData = inject(ReportDataService);
  private readonly versions = inject(ReportVersions);
  private readonly alerts = inject(AlertService);
  private readonly logFile = inject(FileLogService);

  constructor() {
    super();
    inject(RequestQueue).synchronised.subscribe(() => this.forgetReplacedRows());
  }

  handle({ request, response }: RequestResponse): void {
    if (response.result === ReportServiceErrorCode.ReportTemplateNotFound) this.tellLost(request);
    if (!response.success) return;
    const { CallNr, ReportType } = request.payload ?? {};
    this.versions.noteSent({ CallNo: CallNr, Type: ReportType });
    const rows = getLocalChangeNrs(request.localChanges, 'ReportData')
      .map((number) => this.entityData.getById('ReportData', number))
      .filter(isDefined)
      .map((row) => omitKeys(row, ['Modified']) as ReportData);
    if (rows.length) this.entityData.upsert('ReportData', rows);
  }

  /** What the office doesn't have outlasts the logout as its technician's draft: a customer may have signed it. */
  forget(): void {
    const rows = this.entityData
      .getAllEntityItems('ReportData')
      .filter((row) => row.NR < 0 && !hasArrived(row));
    for (const [callNr, ofCall] of groupBy(rows, ({ CallNo }) => CallNo ?? 0))
      this.entityData.draftNew('ReportData', ofCall, [['Task', callNr]]);
  }

  /** The office has taken the template away: the request is over, and the server has no report. */
  private tellLost(request: RequestQueueItem): void {
    const call = this.entityData.getById('Task', request.payload?.CallNr ?? 0);
    void this.alerts.alert(
      'reporting_no_report_template_message',
      nameOfReport(request.payload?.ReportType),
      call?.Id,
    );
  }

  private forgetReplacedRows(): void {
    const own = this.entityData.getAllEntityItems('ReportData').filter(({ NR }) => NR < 0);
    for (const rows of groupBy(own, ({ CallNo, Type }) => `${CallNo}-${Type}`).values()) {
      if (rows.every(hasArrived) ? this.isReplaced(rows[0]) : this.isOvertaken(rows[0]))
        this.entityData.delete(
          'ReportData',
          rows.map(({ NR }) => NR),
        );
    }
  }

  /** Not every synchronisation is about reports, and a server may take its time. */
  private isReplaced(report: ReportData): boolean {
    return this.versions.hasLater(report) || !this.entityData.getById('Task', report.CallNo);
  }

  /** Whether a colleague has reported since. Only what was sent from here before may have come back, too. */
  private isOvertaken(report: ReportData): boolean {
    const { CallNo = 0, Type = 0 } = report;
    if (!this.versions.hasLater(report)) return false;
    if (this.versions.isOwnNext(report) || this.reportData.isUnderWay(CallNo, Type)) {
      this.versions.noteSaved(report);
      return false;
    }
    this.logFile.writeLogMessage(`report ${Type} of call ${CallNo}: the office has a later one`);
    return true;
  }
}
