/*
 * Enters new calls for known customers and lists the calls that a customer has had. A new call
 * gets its number from the store and a copy of the customer's address, but neither tour nor
 * engineer. The history reads the same task records and looks into attachments, postings, services
 * and reports to tell what belongs to each call.
 */
import { EnumTaskStatus } from '../../src/core/entities/enums/calls/enum-task-status';
import type { RecordStore } from '../records/record-store';
import type { WireRecord } from '../records/wire-record';
import type { WebService } from './web-service';

/** A call that somebody has entered on the way: dispatch has yet to plan it. */
export const createCall: WebService<'Call'> = (message, { world: { records } }) => {
  const customer = records.find('Customer', message.CustomerID);
  if (!customer) return { CallResult: 1, InfoText: 'The server does not know this customer.' };
  // The one number serves as key of the record, as part of its Id and as the answer: 57 gives
  // "C-57" and a QVID of 57.
  const QVID = records.nextNumber('Task');
  records.put('Task', {
    Nr: QVID,
    Id: `C-${QVID}`,
    Status: EnumTaskStatus.task_status_entered,
    TaskType: Number(message.OrderType),
    ...addressOf(customer),
    DateFrom: message.DateFrom as string,
    DateTo: message.DateTo as string,
    TimeFrame1Start: message.TimeFrom as string,
    TimeFrame1End: message.TimeTo as string,
    Duration: message.Duration,
    PlanDuration: message.Duration,
    Info: message.CallInfo1,
  });
  return { QVID };
};

/**
 * The values are copied into the call, so a call can have its own phone or mail changed without
 * touching the customer.
 */
function addressOf(customer: WireRecord<'Customer'>): Partial<WireRecord<'Task'>> {
  return {
    CustomerNr: customer.Nr,
    CustomerId: customer.ID,
    Name: customer.Name,
    Street: customer.Street,
    PostalCode: customer.PostalCode,
    City: customer.City,
    Country: customer.Country,
    Phone: customer.Phone,
    Mail: customer.Mail,
    GeoX: customer.X,
    GeoY: customer.Y,
  };
}

export const getCustomerCallHistory: WebService<'MobileGetCustomerCallHistory'> = (
  { CustomerId, Amount, CallTypeId },
  { world: { records } },
) => {
  // CustomerId is compared with the customer's number, not with the ID. Without a CallTypeId every
  // type counts. Newest tour dates come first; on equal dates the difference is 0 and the higher
  // call number decides. Sorting works on the array that filter made, not on the store's. A
  // missing Amount gives an empty list.
  const CustomerCallHistoryItem = records
    .all('Task')
    .filter((call) => call.CustomerNr === CustomerId && (CallTypeId == null || call.TaskType === CallTypeId))
    .sort((a, b) => Date.parse(b.TourDate ?? '') - Date.parse(a.TourDate ?? '') || b.Nr - a.Nr)
    .slice(0, Amount ?? 0)
    .map((call) => historyItem(call, records));
  return { Calls: { CustomerCallHistoryItem } };
};

function historyItem(call: WireRecord<'Task'>, records: RecordStore) {
  const { Nr } = call;
  return {
    CallId: Nr,
    CallTag: call.Id,
    TourDate: call.TourDate,
    TourOrder: call.TourSequence,
    CallTypeTag: records.find('TaskType', call.TaskType)?.ID ?? '',
    CallStatus: call.Status,
    HasAttachment: records.all('Attachments').some(({ QvId }) => QvId === Nr),
    MaterialsUsed: records.all('MaterialPosting').some(({ TaskNr }) => TaskNr === Nr),
    ServicesAdded: records.all('SCService2Call').some(({ TaskNr }) => TaskNr === Nr),
    ReportCount: records.all('Report').filter(({ CallNr }) => CallNr === Nr).length,
  };
}
