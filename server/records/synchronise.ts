import type { EntityId, EntityRecord, EntityTypeDescription } from '../../src/core/entities/entity-slice';
import { readIds, type SyncEntityRequest, type SyncRequest } from '../messages/sync-request';
import { isFinished } from '../odd/finished-calls';
import type { RecordStore } from './record-store';
import { type View, visibleIds } from './visible-records';

export interface SyncAnswer {
  readonly Entities: Readonly<Record<string, SyncEntityAnswer>>;
}

interface SyncEntityAnswer {
  readonly items: readonly EntityRecord[];
  readonly deletedKeys: readonly EntityId[];
  readonly type?: EntityTypeDescription;
}

/** Takes over what was changed on the device, then tells it what it lacks and what it may no longer hold. */
export function synchronise(request: SyncRequest, view: View, records: RecordStore): SyncAnswer {
  const entities = Object.entries(request.Entities).map(([name, entity]) => ({
    name,
    entity,
    changed: takeOver(name, entity.Changes ?? {}, records),
  }));
  return {
    Entities: Object.fromEntries(
      entities.map(({ name, entity, changed }) => [name, answerFor(name, entity, changed, view, records)]),
    ),
  };
}

interface Changed {
  readonly ids: ReadonlySet<EntityId>;
  /** Changed on the device while they were deleted here. */
  readonly gone: readonly EntityId[];
}

/**
 * Values are kept exactly as they came: a device waits for the very value it has sent. A record that was
 * made on a device has a negative number and reaches the server by a message of its own.
 */
function takeOver(
  entity: string,
  changes: Readonly<Record<string, EntityRecord>>,
  records: RecordStore,
): Changed {
  const ids = Object.keys(changes)
    .map((id) => records.readId(entity, id))
    .filter((id) => !records.isOdd || !isFinished(entity, id, records));
  const gone = ids.filter((id) => !records.change(entity, id, changes[id]));
  return { ids: new Set(ids), gone: gone.filter((id) => typeof id === 'string' || id > 0) };
}

function answerFor(
  name: string,
  { Local, Modified, Filter, types }: SyncEntityRequest,
  changed: Changed,
  view: View,
  records: RecordStore,
): SyncEntityAnswer {
  const place = `MobileData/Entities/${name}`;
  const held = readIds(Local, records.hasNumbers(name), `${place}/Local`);
  const asked = readIds(Filter?.TaskIds ?? Filter?.ObjectNos ?? '', true, `${place}/Filter`);
  const since = Math.floor(Date.parse(Modified) / 1000);
  const visible = visibleIds(name, view, asked, held, records);

  const due = [...visible].filter(
    (id) => !held.has(id) || asked.has(id) || changed.ids.has(id) || records.isNewer(name, id, since),
  );
  records.rememberSent(Math.max(since, ...due.map((id) => records.modifiedOf(name, id))));
  return {
    items: due.map((id) => records.find(name, id)).filter((record) => record !== undefined),
    deletedKeys: [...new Set([...held, ...changed.gone])].filter((id) => !visible.has(id)),
    ...(types && records.ownTypes[name] && { type: records.ownTypes[name] }),
  };
}
