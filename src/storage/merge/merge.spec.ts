/*
 * Checks how the answer to a synchronisation is combined with what the device holds. The first
 * block feeds pairs of server and local values to isConfirmed in several time zones. The second
 * builds a cache with cacheWith and passes it with an answer to merge, which calls mergeAnswer
 * once and gathers from the result what the application shows, what still waits for the server,
 * the rows to store and the messages. The tests share no cache, so their order does not matter.
 */
import { DataType } from '../../core/entities/data-type';
import type { EntityTypeDescription } from '../../core/entities/entity-slice';
import { SyncContext } from '../../core/entities/sync-context';
import { describeInTimeZones } from '../../core/dates/time-zones.fixture';
import { type CacheItemSource, createCacheItem } from '../cache/cache-item';
import { EntityCache } from '../cache/entity-cache';
import type { SyncAnswer, SyncSituation } from '../storage-records';
import { isConfirmed } from './is-confirmed';
import { changeSetOf, deletionsOf, mergeAnswer } from './merge-answer';

describeInTimeZones('a value that was sent has come back', () => {
  // A function, because the local time must be turned into UTC text while the test runs in its
  // zone, not when the table is built. Months count from 0, so 4 is May.
  const noon = () => new Date(2024, 4, 17, 12).toJSON();
  // Has to match 08:15 on 1899-12-30 with the offset +01:00 in whatever zone the test runs: for a
  // time of day, neither the date nor the offset counts.
  const quarterPastEight = () => new Date(1970, 0, 1, 8, 15).toJSON();

  // It matters which side holds which type: the number 12.5 confirms the text '12.5', but the text
  // '5' does not confirm the number 5. A fraction may be off by 1e-9, whereas 10 + 1e-7 is refused
  // for 10.
  it.each<[string, unknown, () => unknown, boolean]>([
    ['by the same text', 'a', () => 'a', true],
    [
      'by the same instant in another zone',
      '2024-05-17T13:00:00+01:00',
      () => '2024-05-17T12:00:00.000Z',
      true,
    ],
    ['by the same instant without fractions', '2024-05-17T12:00:00Z', () => '2024-05-17T12:00:00.789Z', true],
    ['by a local time', '2024-05-17T12:00:00', noon, true],
    ['by a time of day', '1899-12-30T08:15:00+01:00', quarterPastEight, true],
    ['by a fraction that lost its last digits', 10.1 + 1e-9, () => 10.1, true],
    ['by the number of a text', 12.5, () => '12.5', true],
    ['not by another instant', '2024-05-17T12:00:01Z', () => '2024-05-17T12:00:00.000Z', false],
    ['not by nearly the same whole number', 10 + 1e-7, () => 10, false],
    ['not by the same number as another text', '123', () => '00123', false],
    ['not by nothing when a text was emptied', null, () => '', false],
    ['not by 0 when a text was emptied', 0, () => '', false],
    ['not by a text when a number was entered', '5', () => 5, false],
  ])('%s', (_how, serverValue, localValue, confirmed) => {
    expect(isConfirmed(serverValue, localValue())).toBe(confirmed);
  });
});

/** Books in which tasks 5 and 7 are held, with the given differences. */
function cacheWith(item: CacheItemSource = {}, context = SyncContext.Default): EntityCache {
  const task = createCacheItem({ name: 'Task', idType: DataType.TInt, local: [5, 7], ...item });
  return EntityCache.empty.setItem(task, context);
}

function merge(answer: SyncAnswer['Entities'], cache = cacheWith(), situation: Partial<SyncSituation> = {}) {
  const { context = SyncContext.Default, queued = [], sent = {} } = situation;
  const merges = mergeAnswer({ Entities: answer }, { context, queued, sent }, cache);
  // Pending changes are read from the first merged type alone and are undefined when nothing was
  // merged, so a test of them should bring a single type.
  return {
    changes: changeSetOf(merges, cache, context),
    pending: merges[0]?.item.changesToWrite,
    deletions: deletionsOf(merges),
    messages: merges.flatMap(({ messages }) => messages),
    rows: merges.flatMap(({ rows }) => rows),
    items: merges.map(({ item }) => item),
  };
}

describe('an answer', () => {
  it('leaves an unsent status in place and brings the new comment', () => {
    const queued = [{ ws: 'MobileSetCallState', localChanges: { Task: { 5: { Status: 5 } } } }];
    const { changes, messages } = merge(
      { Task: { items: [{ Nr: 5, Status: 2, Comment: 'new' }] } },
      cacheWith(),
      { queued },
    );
    expect(changes['Task'].items).toEqual([{ Nr: 5, Status: 5, Comment: 'new' }]);
    expect(messages).toEqual([
      'localChanges {"5":{"Status":5}} reapplied for outstanding MobileSetCallState in HandleSyncResponse',
    ]);
  });

  it('does not bring back what a waiting request deletes', () => {
    // Null in place of fields stands for a deletion. Record 5 must be missing from the shown items
    // and from the rows to store alike.
    const queued = [{ ws: 'Break', localChanges: { Task: { 5: null } } }];
    const { changes, rows } = merge({ Task: { items: [{ Nr: 5 }, { Nr: 6 }] } }, cacheWith(), { queued });
    expect([changes['Task'].items, rows.map(({ id }) => id)]).toEqual([[{ Nr: 6 }], [6]]);
  });

  it('ends the changes that were sent, whatever came back, and keeps those made since in the record', () => {
    // Note ends because the waiting value is the one that was sent, although it came back
    // shortened. Status was sent as 4 and is 5 by now, so 5 goes on waiting and covers the
    // server's 4. Extra was not sent and waits too, but is not shown, as the record lacks that
    // field.
    const cache = cacheWith({
      changesToWrite: { 5: { Note: 'Key ', Status: 5, Extra: 1 }, 7: { Note: 'x' } },
    });
    const sent = { Task: { 5: { Note: 'Key ', Status: 4 } } };
    const answer = { Task: { items: [{ Nr: 5, Note: 'Key', Status: 4 }] } };
    const { changes, pending, messages } = merge(answer, cache, { sent });
    expect(changes['Task'].items).toEqual([{ Nr: 5, Note: 'Key', Status: 5 }]);
    expect(pending).toEqual({ 5: { Status: 5, Extra: 1 }, 7: { Note: 'x' } });
    expect(messages).toEqual([
      'sent {"Note":"(4 characters)","Status":4} for Task with id 5, but {"Note":"(3 characters)"} came back',
    ]);
  });

  it('without a record that was changed ends the change, and has the record sent by the next one', () => {
    const cache = cacheWith({ changesToWrite: { 5: { Note: 'Key' } } });
    // The answer names no type, yet Task is merged because a change of it was sent. Id 5 stays
    // marked for renewal until an answer brings the record.
    const { pending, items, messages } = merge({}, cache, { sent: { Task: { 5: { Note: 'Key' } } } });
    expect([pending, items[0].idsToRenew]).toEqual([{}, [5]]);
    expect(messages).toEqual(['sent {"Note":"(3 characters)"} for Task with id 5, but no record came back']);
    const next = merge({ Task: { items: [{ Nr: 5 }] } }, cacheWith({ idsToRenew: [5] }));
    expect(next.items[0].idsToRenew).toEqual([]);
  });

  it('does not hide a change that waits in another context', () => {
    // The change belongs to CustomerBase while the answer is for Default: the application sees
    // 'mine', but the merged item of Default has nothing waiting.
    const cache = cacheWith({ changesToWrite: { 5: { Note: 'mine' } } }, SyncContext.CustomerBase).setItem(
      createCacheItem({ name: 'Task', idType: DataType.TInt }),
      SyncContext.Default,
    );
    const { changes, pending } = merge({ Task: { items: [{ Nr: 5, Note: 'theirs' }] } }, cache);
    expect(changes['Task'].items).toEqual([{ Nr: 5, Note: 'mine' }]);
    expect(pending).toEqual({});
  });

  it('deletes a record, but not the changes that the server has yet to be told', () => {
    const cache = cacheWith({ changesToWrite: { 7: { Status: 4 } } });
    const { changes, pending, deletions, messages } = merge({ Task: { deletedKeys: ['7'] } }, cache);
    expect(changes).toEqual({ Task: { items: [], deletedKeys: [7] } });
    expect(deletions).toEqual([{ name: 'Task', deletedKeys: [7] }]);
    expect(pending).toEqual({ 7: { Status: 4 } });
    expect(messages).toEqual(['localChanges {"Status":4} left of deleted Task with id 7']);
  });

  it('keeps a record that it both deletes and brings', () => {
    const { changes } = merge({ Task: { items: [{ Nr: 7 }], deletedKeys: [5, 7] } });
    expect(changes['Task']).toEqual({ items: [{ Nr: 7 }], deletedKeys: [5] });
  });

  it('of another context takes nothing away that the own day still holds', () => {
    const cache = cacheWith().setItem(
      createCacheItem({ name: 'Task', idType: DataType.TInt, local: [5, 9] }),
      SyncContext.CustomerBase,
    );
    // Default holds 5 and 7, CustomerBase 5 and 9. Only 9 leaves the application, since Default
    // still holds 5.
    const { changes } = merge({ Task: { deletedKeys: [5, 9] } }, cache, {
      context: SyncContext.CustomerBase,
    });
    expect(changes['Task'].deletedKeys).toEqual(['9']);
  });

  it('brings a type that the server describes under the id named there', () => {
    const type = { name: 'Checklist', idProp: 'GUID', idPropType: DataType.TGUID, modifiedProp: 'At' };
    // The id field is blank until the description comes. Then idProp supplies it, and modifiedProp
    // tells where the time of change is read.
    const cache = EntityCache.empty.setItem(
      createCacheItem({ name: 'Checklist', idField: '', modifiedField: '', customEntity: true }),
      SyncContext.Default,
    );
    const record = { GUID: 'a-1', At: '2024-05-17T12:00:00Z' };
    const answer = { Checklist: { items: [record], type: type as unknown as EntityTypeDescription } };
    const { rows, items } = merge(answer, cache);
    expect(rows).toEqual([{ id: 'a-1', data: record, modified: new Date('2024-05-17T12:00:00Z') }]);
    expect(items[0]).toMatchObject({ idField: 'GUID', idType: DataType.TGUID, customEntity: true });
  });

  it('is taken as far as it makes sense', () => {
    // A type absent from the cache is ignored, and null counts as an answer without content. A
    // record without an id is dropped, while the text '5' becomes the row id 5, with the data left
    // as sent.
    expect(merge({ Customer: { items: [{ Nr: 1 }] } }).changes).toEqual({});
    expect(merge({ Task: null }).changes).toEqual({ Task: { items: [], deletedKeys: [] } });
    expect(merge({ Task: { items: [{ Name: 'no id' }, { Nr: '5' }] } }).rows).toEqual([
      { id: 5, data: { Nr: '5' } },
    ]);
    expect(merge({}).items).toEqual([]);
  });
});
