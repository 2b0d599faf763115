import type { TranslatableText } from '../../platform/localisation/localization.service';
import { WebServiceResultCode } from '../messages/web-service-result-code';
import type { RequestResponse } from '../queue/request-queue-item';

export interface GivenUpText {
  readonly message: TranslatableText;
  readonly header?: string;
}

const unexpected = 'update_call_service_general_error_message';
const callChanged = {
  header: 'callprocess_taskerror_activecallchanged_title',
  message: 'callprocess_taskerror_activecallchanged',
};

const textsByCode: Readonly<Record<number, GivenUpText>> = {
  [WebServiceResultCode.RueckmeldungAuftragFalscherMitarbeiter]: {
    message: 'callprocess_taskerror_scheduled_other_engineer',
  },
  [WebServiceResultCode.RueckmeldungAuftragAufFolgeTag]: {
    message: 'callprocess_taskerror_previous_multiday_task_not_processed',
  },
};

/** Tells the technician which of his work the server will not take. */
export function givenUpText({ request, response }: RequestResponse): GivenUpText {
  switch (request.ws) {
    case 'AddAttachment':
      return { message: { key: 'attachment_list_add_error', Error: response.info || response.result } };
    case 'Break':
      return { message: 'interday_absence_failure_upsert_failed' };
    case 'MobileSetCallState':
      return textsByCode[response.result] ?? callChanged;
    case 'MobileRegisterService':
      return { header: 'service_list_label', message: unexpected };
    case 'MobileEditObjectAssignment':
      return { header: 'object_assignment_title', message: unexpected };
    default:
      return { message: unexpected };
  }
}
