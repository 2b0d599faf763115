/*
 * Stores the rows of a report under its call and type after removing those stored before, then
 * makes sure that the call's list of reports names it once.
 */
import type { WebService } from './web-service';

/** The rows of the newest report of its kind take the place of the earlier ones. */
export const sendReportData: WebService<'MobileSendReportData'> = (message, { world: { records } }) => {
  const { CallNr = 0, ReportType, ReportData = [] } = message;
  const earlier = records
    .all('ReportData')
    .filter(({ CallNo, Type }) => CallNo === CallNr && Type === ReportType);
  for (const { NR } of earlier) records.remove('ReportData', NR);
  for (const item of ReportData ?? [])
    records.put('ReportData', {
      ...item,
      NR: records.nextNumber('ReportData'),
      CallNo: CallNr,
      Type: ReportType,
    });

  // A template number of the call wins; 0 or a missing call falls back to the type.
  const ReportNr = records.find('Task', CallNr)?.ReportTemplateNo || ReportType;
  const isListed = records
    .all('Report')
    .some((report) => report.CallNr === CallNr && report.ReportNr === ReportNr);
  // Sending the same report again must not raise the ReportCount of the call history.
  if (!isListed) records.put('Report', { Id: records.nextNumber('Report'), CallNr, ReportNr });
  return { CallNr };
};
