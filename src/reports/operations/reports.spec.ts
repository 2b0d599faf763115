import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { ReportDataService } from '../data/report-data.service';
import { ReportTemplateConverter } from '../templates/report-template-converter';
import { NeedsReportService } from './needs-report.service';
import { SendReportDataService } from './send-report-data.service';

describe('The operations for reports', () => {
  /** The call has a report of its own, but none for the customer. */
  const convertReport = (type: EnumReportType) =>
    type === EnumReportType.enumreporttype_call_report ? { pellForm: 'form' } : new Error('no template');
  const saveAndSendChanges = vi.fn(
    async (_type: EnumReportType, _context: object, _report: unknown) => undefined,
  );
  let trial: TaskTrial;

  beforeEach(() => {
    saveAndSendChanges.mockClear();
    trial = new TaskTrial(
      { provide: ReportTemplateConverter, useValue: { convertReport } },
      { provide: ReportDataService, useValue: { saveAndSendChanges } },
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
    expect(saveAndSendChanges).toHaveBeenCalledTimes(count);
    if (count) expect(saveAndSendChanges.mock.lastCall).toMatchObject([1, {}, { pellForm: 'form' }]);
    expect(trial.isFinished).toBe(true);
  });
});
