import type { Area } from '../engine/area';

/** What the customer signs. */
export const reportsArea: Area = {
  screens: {
    reporting: async () => (await import('./reporting/reporting.component')).ReportingComponent,
  },
  operations: {
    'needs-report': async () => (await import('./operations/needs-report.service')).NeedsReportService,
    'send-report-data': async () =>
      (await import('./operations/send-report-data.service')).SendReportDataService,
  },
  companions: [async () => (await import('./operations/report-data-answers')).ReportDataAnswers],
  answers: {
    MobileSendReportData: async () => (await import('./operations/report-data-answers')).ReportDataAnswers,
  },
};
