/*
 * Declares the XML request for past calls of a customer; the answer's `Calls` holds
 * `CustomerCallHistoryItem` records, as the record types describe them.
 */
import { int, listOf, optional } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

export class MobileGetCustomerCallHistoryRequest extends xmlRequest('MobileGetCustomerCallHistory', {
  CustomerId: int,
  Amount: int,
  CallTypeId: optional(int),
}) {}

export class MobileGetCustomerCallHistoryResponse extends wrappedAnswer({
  MobileGetCustomerCallHistoryResult: int,
  Calls: listOf('CustomerCallHistoryItem'),
}) {}
