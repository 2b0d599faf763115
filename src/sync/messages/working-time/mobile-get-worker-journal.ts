import { dateTime, int, listOf, text } from '../message-fields';
import { jsonRequest, plainAnswer } from '../message-classes';

export class MobileGetWorkerJournalRequest extends jsonRequest('MobileGetWorkerJournal', {
  ResourceTag: text,
  FromDate: dateTime,
  ToDate: dateTime,
}) {}

export class MobileGetWorkerJournalResponse extends plainAnswer({
  Info: text,
  Result: int,
  WorkerJournalEntries: listOf('MobileWorkerJournalEntry'),
}) {}
