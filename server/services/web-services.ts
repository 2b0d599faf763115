/*
 * Ties message names to the services that carry them out, and holds the few that are too small for
 * a file of their own. One kind of message splits further by its function code: a request for
 * appointment proposals goes one way, all else creates a call. Services share nothing but the
 * sender and the world that they are handed.
 */
import type { MessageName } from '../../src/sync/messages/message-catalogue';
import { workflowDocument } from '../demo/workflows';
import { CallFunctionCode } from '../../src/sync/messages/calls/call';
import { confirmAppointment, proposeAppointments } from './appointment-services';
import { addAttachment, getAttachment } from './attachment-services';
import { shortAbsence } from './break-service';
import { editObjectAssignment, registerService, setCallState, updateCall } from './call-services';
import { bookMaterial, orderMaterial } from './material-services';
import { getWorkerJournal, setWorkerJournal } from './journal-services';
import { setLoadStatus } from './delivery-services';
import { createCall, getCustomerCallHistory } from './customer-services';
import { sendReportData } from './report-services';
import { done, type WebService } from './web-service';
import { sendTimeStamp } from './working-time-services';

/**
 * Ties each name to a service for that very message, so a service under the wrong name can fail to
 * compile. The names are optional, so whoever looks one up must expect undefined.
 */
type WebServices = { readonly [Name in MessageName]?: WebService<Name> };

/**
 * The old password is compared first, so a wrong one is reported even if the new one is empty as
 * well. Both refusals are answers with an Error text, not result codes.
 */
const changePassword: WebService<'ChangePassword'> = ({ OldPassword, NewPassword }, { user, world }) => {
  if (OldPassword !== user.password) return { Error: 'The old password is wrong.' };
  if (!NewPassword) return { Error: 'The new password is empty.' };
  world.accounts.setPassword(user.id, NewPassword);
  return done;
};

const getWorkflow: WebService<'MobileGetWorkflow'> = (_message, { user, language, world }) => {
  if (user.workflow === 'none') return done;
  const { number, document } = workflowDocument(world.workflow, language);
  // The broken workflow is cut off after its first key. It is still proper base64, so a device
  // fails only when it parses the JSON inside.
  const text = user.workflow === 'broken' ? '{"rootElements":' : JSON.stringify(document);
  return { ProcessNo: number, ProcessVersion: 1, Process: Buffer.from(text).toString('base64') };
};

/** One message for many things. */
const call: WebService<'Call'> = (message, sender) =>
  message.FunctionCode === CallFunctionCode.Terminvorschlaege
    ? proposeAppointments(message, sender)
    : createCall(message, sender);

/** What messages do here. One that is not named is read, checked, remembered and answered with "done". */
export const webServices: WebServices = {
  ChangePassword: changePassword,
  MobileGetWorkflow: getWorkflow,
  MobileSendTimeStamp: sendTimeStamp,
  Break: shortAbsence,
  AddAttachment: addAttachment,
  GetAttachment: getAttachment,
  Call: call,
  CallConfirm: confirmAppointment,
  MobileGetWorkerJournal: getWorkerJournal,
  MobileSetWorkerJournal: setWorkerJournal,
  MobileGetCustomerCallHistory: getCustomerCallHistory,
  MobileSetCallState: setCallState,
  MobileUpdateCall: updateCall,
  MobileRegisterService: registerService,
  MobileEditObjectAssignment: editObjectAssignment,
  MobileSendReportData: sendReportData,
  MobileMaterialOrder: orderMaterial,
  MobileMaterialBooking: bookMaterial,
  MobileSetLoadStatus: setLoadStatus,
};
