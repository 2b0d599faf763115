/*
 * Indexes the records by id, then walks the queued requests in their order and spreads their
 * fields over the matching records in a copy of the list. Changes to records that the answer did
 * not bring are passed over.
 */
import type { EntityRecord } from '../../core/entities/entity-slice';
import { stringifyValue } from '../../core/utility/records/json';
import { describeData } from '../log/describe-data';
import type { QueuedChanges } from '../storage-records';

export interface ReappliedRecords {
  readonly items: readonly EntityRecord[];
  readonly messages: readonly string[];
}

/**
 * Lays what queued requests have yet to tell the server over the records that it sent: it does not know
 * better, it does not know yet.
 */
export function reapplyQueuedChanges(
  entityName: string,
  items: readonly EntityRecord[],
  idField: string,
  queued: readonly QueuedChanges[],
): ReappliedRecords {
  const changed: (EntityRecord | null)[] = [...items];
  const messages: string[] = [];
  const positions = firstPositions(items, idField);
  for (const { ws, localChanges } of queued) {
    const changes = localChanges[entityName] ?? {};
    for (const [id, fields] of Object.entries(changes)) {
      const at = positions.get(id);
      if (at === undefined) continue;
      // Each request builds on the result of the one before, so the later value wins. Null marks a
      // deletion but keeps the slot, so the positions stay valid until the filter at the end.
      changed[at] = fields && { ...changed[at], ...fields };
      messages.push(
        `localChanges ${describeData(changes)} reapplied for outstanding ${ws} in HandleSyncResponse`,
      );
    }
  }
  return { items: changed.filter((item) => item !== null), messages };
}

function firstPositions(items: readonly EntityRecord[], idField: string): Map<string, number> {
  const positions = new Map<string, number>();
  items.forEach((item, at) => {
    const id = stringifyValue(item[idField]);
    // Where an id occurs twice, only the first record takes the changes.
    if (!positions.has(id)) positions.set(id, at);
  });
  return positions;
}
