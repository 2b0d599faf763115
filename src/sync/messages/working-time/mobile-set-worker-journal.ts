import { int, listOf, text } from '../message-fields';
import { jsonRequest, plainAnswer } from '../message-classes';

/** The entries go out as they are, with all their members. */
export class MobileSetWorkerJournalRequest extends jsonRequest('MobileSetWorkerJournal', {
  Entries: listOf('MobileWorkerJournalEntry'),
}) {}

export class MobileSetWorkerJournalResponse extends plainAnswer({
  Info: text,
  Result: int,
}) {}
