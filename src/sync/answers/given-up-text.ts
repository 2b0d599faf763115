import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { fieldIn } from '../messages/documents/add-attachment';
import { isRefusal } from '../queue/machine/request-rules';
import type { RequestQueueItem, RequestResponse } from '../queue/request-queue-item';
import { callHasChanged, type RefusalText, refusedStateTexts } from './refused-state-texts';

const unexpected = 'update_call_service_general_error_message';

/** What requests are about, as translation keys. */
const names: Readonly<Record<string, string>> = {
  AddAttachment: 'object_history_type_document_id',
  Break: 'global_label_absenceduringtheday',
  MobileEditObjectAssignment: 'object_assignment_title',
  MobileRegisterService: 'service_list_label',
  MobileSendTimeStamp: 'global_label_tour',
  MobileSetCallState: 'task_status_label',
  MobileSetLoadStatus: 'packages_list_title',
};

/** Tells the technician which of his work the server will not take. */
export function givenUpText({ request, response }: RequestResponse): RefusalText {
  const failed = { header: nameOfRequest(request), message: unexpected };
  switch (request.ws) {
    case 'AddAttachment': {
      const reason = response.info || fieldIn(request.body, 'Name') || response.result;
      return { message: { key: 'attachment_list_add_error', Error: reason } };
    }
    case 'Break':
      return { message: 'interday_absence_failure_upsert_failed' };
    case 'MobileSetCallState':
      return refusedStateTexts[response.result] ?? (isRefusal(response) ? callHasChanged : failed);
    default:
      return failed;
  }
}

export function nameOfRequest({ ws, payload }: RequestQueueItem): string {
  return payload ? nameOfReport(payload.ReportType) : (names[ws] ?? 'menu_pending_requests');
}

/** As a translation key: a call has a report of its own and one that its customer signs. */
export function nameOfReport(type: EnumReportType | undefined): string {
  return type === EnumReportType.enumreporttype_customer_report
    ? 'object_history_type_customerreport_id'
    : 'object_history_type_taskreport_id';
}
