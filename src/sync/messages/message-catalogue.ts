/*
 * Joins the request and answer classes of the messages in one table, keyed by web service name.
 * The table serves twice: at run time `describeBody` reads the field tables of its requests to
 * decide which names stay readable in the log, and at compile time `MessageName` and `ResponseTo`
 * are derived from it, so that a request leads to the type of its answer. A new message needs an
 * entry under the same name that its request class was given; without one, `ResponseTo` yields the
 * bare `BaseResponse` and the log does not learn its fields from here.
 */
import { type BaseRequest, type BaseResponse } from './message-classes';
import { MobileLoginRequest, MobileLoginResponse } from './account/mobile-login';
import { ChangePasswordRequest, ChangePasswordResponse } from './account/change-password';
import { PingRequest, PingResponse } from './account/ping';
import { MobileGetWorkflowRequest, MobileGetWorkflowResponse } from './account/mobile-get-workflow';
import { ConfirmNotificationRequest, ConfirmNotificationResponse } from './account/confirm-notification';
import {
  MobileSendTimeStampRequest,
  MobileSendTimeStampResponse,
} from './working-time/mobile-send-time-stamp';
import { BreakRequest, BreakResponse } from './working-time/break';
import {
  MobileGetWorkerJournalRequest,
  MobileGetWorkerJournalResponse,
} from './working-time/mobile-get-worker-journal';
import {
  MobileSetWorkerJournalRequest,
  MobileSetWorkerJournalResponse,
} from './working-time/mobile-set-worker-journal';
import { CallRequest, CallResponse } from './calls/call';
import { CallConfirmRequest, CallConfirmResponse } from './calls/call-confirm';
import { MobileSetCallStateRequest, MobileSetCallStateResponse } from './calls/mobile-set-call-state';
import { MobileRegisterServiceRequest, MobileRegisterServiceResponse } from './calls/mobile-register-service';
import {
  MobileEditObjectAssignmentRequest,
  MobileEditObjectAssignmentResponse,
} from './calls/mobile-edit-object-assignment';
import { MobileUpdateCallRequest, MobileUpdateCallResponse } from './calls/mobile-update-call';
import {
  MobileGetCustomerCallHistoryRequest,
  MobileGetCustomerCallHistoryResponse,
} from './calls/mobile-get-customer-call-history';
import {
  MobileMaterialBookingRequest,
  MobileMaterialBookingResponse,
} from './material/mobile-material-booking';
import { MobileMaterialOrderRequest, MobileMaterialOrderResponse } from './material/mobile-material-order';
import { MobileSetLoadStatusRequest, MobileSetLoadStatusResponse } from './material/mobile-set-load-status';
import {
  MobileSendReportDataRequest,
  MobileSendReportDataResponse,
} from './documents/mobile-send-report-data';
import { MobileSendSignatureRequest, MobileSendSignatureResponse } from './documents/mobile-send-signature';
import { AddAttachmentRequest, AddAttachmentResponse } from './documents/add-attachment';
import { GetAttachmentRequest, GetAttachmentResponse } from './documents/get-attachment';

/** Every message by the name of its web service. */
export const messageCatalogue = {
  MobileLogin: { request: MobileLoginRequest, response: MobileLoginResponse },
  ChangePassword: { request: ChangePasswordRequest, response: ChangePasswordResponse },
  Ping: { request: PingRequest, response: PingResponse },
  MobileGetWorkflow: { request: MobileGetWorkflowRequest, response: MobileGetWorkflowResponse },
  ConfirmNotification: { request: ConfirmNotificationRequest, response: ConfirmNotificationResponse },
  MobileSendTimeStamp: { request: MobileSendTimeStampRequest, response: MobileSendTimeStampResponse },
  Break: { request: BreakRequest, response: BreakResponse },
  MobileGetWorkerJournal: {
    request: MobileGetWorkerJournalRequest,
    response: MobileGetWorkerJournalResponse,
  },
  MobileSetWorkerJournal: {
    request: MobileSetWorkerJournalRequest,
    response: MobileSetWorkerJournalResponse,
  },
  Call: { request: CallRequest, response: CallResponse },
  CallConfirm: { request: CallConfirmRequest, response: CallConfirmResponse },
  MobileSetCallState: { request: MobileSetCallStateRequest, response: MobileSetCallStateResponse },
  MobileRegisterService: { request: MobileRegisterServiceRequest, response: MobileRegisterServiceResponse },
  MobileEditObjectAssignment: {
    request: MobileEditObjectAssignmentRequest,
    response: MobileEditObjectAssignmentResponse,
  },
  MobileUpdateCall: { request: MobileUpdateCallRequest, response: MobileUpdateCallResponse },
  MobileGetCustomerCallHistory: {
    request: MobileGetCustomerCallHistoryRequest,
    response: MobileGetCustomerCallHistoryResponse,
  },
  MobileMaterialBooking: { request: MobileMaterialBookingRequest, response: MobileMaterialBookingResponse },
  MobileMaterialOrder: { request: MobileMaterialOrderRequest, response: MobileMaterialOrderResponse },
  MobileSetLoadStatus: { request: MobileSetLoadStatusRequest, response: MobileSetLoadStatusResponse },
  MobileSendReportData: { request: MobileSendReportDataRequest, response: MobileSendReportDataResponse },
  MobileSendSignature: { request: MobileSendSignatureRequest, response: MobileSendSignatureResponse },
  AddAttachment: { request: AddAttachmentRequest, response: AddAttachmentResponse },
  GetAttachment: { request: GetAttachmentRequest, response: GetAttachmentResponse },
} as const;

/**
 * Taken from the table, so a new entry extends it by itself. `ResponseTo` uses it as a filter: a
 * request whose `GetName` returns the type 'Ping' gets `PingResponse`, while a `BaseRequest`
 * without a name of its own returns just string, fails the filter and gets `BaseResponse`.
 */
export type MessageName = keyof typeof messageCatalogue;

/** The decoded answer to a request. */
export type ResponseTo<Request extends BaseRequest> =
  ReturnType<Request['GetName']> extends infer Name extends MessageName
    ? InstanceType<(typeof messageCatalogue)[Name]['response']>
    : BaseResponse;

/**
 * Narrows a name that is known only as a string, so that it can index `messageCatalogue` without a
 * cast. Letter case counts: 'Ping' passes, 'ping' and the empty text do not.
 */
export function isMessageName(name: string): name is MessageName {
  // The `in` operator would also accept what objects inherit: 'toString' would pass, and the
  // lookup after it would yield a function in place of an entry with `request` and `response`.
  return Object.hasOwn(messageCatalogue, name);
}
