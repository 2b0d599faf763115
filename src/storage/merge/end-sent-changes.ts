/*
 * Settles the books of one entity type after an answer. Sent changes are taken off the waiting
 * ones field by field, ids that were sent but didn't come back are noted for renewal, and each
 * record that differs from what was sent yields a message. Nothing is stored here: the caller gets
 * a new item and the messages.
 */
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import { isEmptyObject, omitKeys, pickKeys } from '../../core/utility/records/records';
import { stringifyValue } from '../../core/utility/records/json';
import { type CacheItem, type RecordChanges, toKeys } from '../cache/cache-item';
import { describeData } from '../log/describe-data';
import { isConfirmed } from './is-confirmed';

export interface EndedChanges {
  readonly item: CacheItem;
  readonly messages: readonly string[];
}

/**
 * The server has answered the synchronisation that carried these changes: they are over, whatever it has made of them.
 * Only what was changed again meanwhile still waits. Where something else came back, the log keeps what was sent.
 */
export function endSentChanges(
  item: CacheItem,
  sent: RecordChanges,
  received: readonly EntityRecord[],
): EndedChanges {
  const ids = Object.keys(sent);
  if (!ids.length) return { item: { ...item, idsToRenew: [] }, messages: [] };
  const answered = new Map(received.map((record) => [stringifyValue(record[item.idField]), record]));
  // Keys of an object are texts: they get the type of the id field back for later use, but are
  // compared as texts.
  const missing = toKeys(ids, item.idType).filter((id) => !answered.has(String(id)));
  return {
    item: { ...item, changesToWrite: withoutSent(item.changesToWrite, sent), idsToRenew: missing },
    messages: ids.flatMap((id) => describeDifference(item.name, id, sent[id], answered.get(id))),
  };
}

export function withoutSent(pending: RecordChanges, sent: RecordChanges): RecordChanges {
  const waiting = Object.entries(pending).map(([id, fields]) => {
    // With { a: 1, b: 2 } sent and { a: 1, b: 3 } waiting, { b: 3 } still waits. A record that
    // wasn't sent keeps all its fields.
    const over = Object.keys(sent[id] ?? {}).filter((field) => isSame(fields[field], sent[id][field]));
    return [id, omitKeys(fields, over)] as const;
  });
  return Object.fromEntries(waiting.filter(([, fields]) => !isEmptyObject(fields)));
}

/**
 * Compares by content, so a Date equals its ISO text; nested keys in another order count as a
 * difference.
 */
function isSame(value: unknown, sent: unknown): boolean {
  return JSON.stringify(value) === JSON.stringify(sent);
}

function describeDifference(
  name: string,
  id: EntityId,
  sent: EntityRecord,
  record: EntityRecord | undefined,
): string[] {
  // Without a record every sent field differs; otherwise the same time or fraction written in
  // another way passes.
  const differing = Object.keys(sent).filter((field) => !record || !isConfirmed(record[field], sent[field]));
  if (!differing.length) return [];
  const came = record ? describeData(pickKeys(record, differing)) : 'no record';
  return [`sent ${describeData(sent)} for ${name} with id ${id}, but ${came} came back`];
}
