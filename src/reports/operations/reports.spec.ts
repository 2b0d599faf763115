import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { MobileSendReportDataRequest } from '../../sync/messages/documents/mobile-send-report-data';
import { ReportDataService } from '../data/report-data.service';
import type { ConvertedReport } from '../templates/converted-report';
import { ReportTemplateConverter } from '../templates/report-template-converter';
import { NeedsReportService } from './needs-report.service';
import { SendReportDataService } from './send-report-data.service';

describe('The operations for reports', () => {
  /** The call has a report of its own, but none for the customer. */
  const convertReport = (type: EnumReportType) =>
    type === EnumReportType.enumreporttype_call_report ? { pellForm: 'form' } : new Error('no template');
  const createRequests = vi.fn(
    async (type: EnumReportType, _context: object, { pellForm }: ConvertedReport) =>
      pellForm ? [{ request: new MobileSendReportDataRequest({ ReportType: type }) }] : [],
  );
  let trial: TaskTrial;

  beforeEach(() => {
    createRequests.mockClear();
    trial = new TaskTrial(
      { provide: ReportTemplateConverter, useValue: { convertReport } },
      { provide: ReportDataService, useValue: { createRequests } },
    );
  });

  it('tell which reports there are', async () => {
    await trial.reach().run(NeedsReportService);
    const Type = 'NeedsReportOutput';
    expect(trial.output).toEqual({ Type, IsValidCallReport: true, IsValidCustomerReport: false });
  });

  it.each([
    [{ sendCallReport: true, sendCustomerReport: true }, 1],
    [{ sendCallReport: 'true' }, 0],
  ])('send the reports of %j', async (configs, count) => {
    await trial.reach(configs).run(SendReportDataService);
    expect(trial.sent).toHaveLength(count);
    // What was filled in for the customer would go also without its template.
    if (count) expect(createRequests.mock.calls.map(([type]) => type)).toEqual([1, 2]);
    expect(trial.isFinished).toBe(true);
  });
});
