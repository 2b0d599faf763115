/*
 * Declares the XML request that sends a report as a list of `ReportItem` records, each with its
 * own and its parent's index, and the wrapped answer.
 */
import { dateTime, int, listOf, recordOf, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

export class MobileSendReportDataRequest extends xmlRequest('MobileSendReportData', {
  Mandator: int,
  Sender: recordOf('Agent'),
  SentTS: dateTime,
  CallID: text,
  CallNr: int,
  ReportType: int,
  ReportData: listOf('ReportItem'),
}) {}

export class MobileSendReportDataResponse extends wrappedAnswer({
  CallNr: int,
  MobileSendReportDataResult: int,
}) {}
