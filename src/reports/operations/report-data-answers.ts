import { inject, Injectable } from '@angular/core';
import type { ReportData } from '../../core/entities/entity-types';
import { groupBy } from '../../core/utility/records/lists';
import { omitKeys } from '../../core/utility/records/records';
import { isDefined } from '../../core/utility/values/type-tests';
import { AlertService } from '../../platform/dialogs/alert.service';
import { AnswerHandler } from '../../sync/answers/answer-handler';
import { nameOfReport } from '../../sync/answers/given-up-text';
import { getLocalChangeNrs } from '../../sync/answers/local-change-numbers';
import type { WorkCompanion } from '../../sync/authentication/work-companion';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { ReportServiceErrorCode } from '../../sync/messages/documents/report-service-error-code';
import { RequestQueue } from '../../sync/queue/request-queue';
import type { RequestQueueItem, RequestResponse } from '../../sync/queue/request-queue-item';
import { hasArrived } from '../data/has-arrived';

/**
 * The rows of a report stay on the device until a synchronisation has brought those of the server: nobody who opens it
 * in between finds it empty.
 */
@Injectable({ providedIn: 'root' })
export class ReportDataAnswers extends AnswerHandler implements WorkCompanion {
  private readonly entityData = inject(EntityDataService);
  private readonly alerts = inject(AlertService);
  /** The server's rows of each report as they were when a newer one had arrived there. */
  private readonly outdated = new Map<string, string>();

  constructor() {
    super();
    inject(RequestQueue).synchronised.subscribe(() => this.forgetReplacedRows());
  }

  handle({ request, response }: RequestResponse): void {
    if (response.result === ReportServiceErrorCode.ReportTemplateNotFound) this.tellLost(request);
    if (!response.success) return;
    const rows = getLocalChangeNrs(request.localChanges, 'ReportData')
      .map((number) => this.entityData.getById('ReportData', number))
      .filter(isDefined)
      .map((row) => omitKeys(row, ['Modified']) as ReportData);
    if (!rows.length) return;
    this.outdated.set(reportOf(rows[0]), this.serverRowsOf(reportOf(rows[0])));
    this.entityData.upsert('ReportData', rows);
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
    const rows = this.entityData.getAllEntityItems('ReportData');
    const arrived = rows.filter(hasArrived);
    if (!arrived.length) return;
    const reports = [...new Set(arrived.map(reportOf))];
    const brought = reports.filter((report) => this.hasBrought(report));
    const replaced = arrived.filter((row) => brought.includes(reportOf(row)) || !this.hasCall(row));
    if (replaced.length)
      this.entityData.delete(
        'ReportData',
        replaced.map(({ NR }) => NR),
      );
  }

  /** Not every synchronisation is about reports, and a server may take its time. */
  private hasBrought(report: string): boolean {
    const rows = this.serverRowsOf(report);
    return rows !== '[]' && rows !== this.outdated.get(report);
  }

  private serverRowsOf(report: string): string {
    const rows = this.entityData.getAllEntityItems('ReportData');
    return JSON.stringify(rows.filter((row) => row.NR > 0 && reportOf(row) === report));
  }

  private hasCall({ CallNo }: ReportData): boolean {
    return this.entityData.getById('Task', CallNo) !== null;
  }
}

function reportOf({ CallNo, Type }: ReportData): string {
  return `${CallNo}-${Type}`;
}
