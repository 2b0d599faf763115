import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { fieldIn } from '../messages/documents/add-attachment';
import type { RequestResponse } from '../queue/request-queue-item';
import { callHasChanged, type RefusalText, refusedStateTexts } from './refused-state-texts';

const unexpected = 'update_call_service_general_error_message';

/** Tells the technician which of his work the server will not take. */
export function givenUpText({ request, response }: RequestResponse): RefusalText {
  switch (request.ws) {
    case 'AddAttachment': {
      const reason = response.info || fieldIn(request.body, 'Name') || response.result;
      return { message: { key: 'attachment_list_add_error', Error: reason } };
    }
    case 'Break':
      return { message: 'interday_absence_failure_upsert_failed' };
    case 'MobileSetCallState':
      return refusedStateTexts[response.result] ?? callHasChanged;
    case 'MobileRegisterService':
      return { header: 'service_list_label', message: unexpected };
    case 'MobileEditObjectAssignment':
      return { header: 'object_assignment_title', message: unexpected };
    case 'MobileSendReportData':
    case 'MobileSendSignature':
      return { header: nameOfReport(request.payload?.ReportType), message: unexpected };
    default:
      return { message: unexpected };
  }
}

/** As a translation key: a call has a report of its own and one that its customer signs. */
export function nameOfReport(type: EnumReportType | undefined): string {
  return type === EnumReportType.enumreporttype_customer_report
    ? 'object_history_type_customerreport_id'
    : 'object_history_type_taskreport_id';
}
