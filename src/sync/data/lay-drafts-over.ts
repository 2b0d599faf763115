import type { EntityChangeSet } from '../../core/entities/entity-changes';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import { memoize } from '../../core/utility/functions/memoize';
import { groupBy } from '../../core/utility/records/lists';
import { type EntitiesStateModel, sliceOf } from '../../state/entities/entities-state.model';
import type { Draft, RecordName } from '../../storage/drafts/drafts';

/** What was entered on a record and no request tells yet. */
export interface RecordDraft {
  readonly entityName: string;
  readonly id: EntityId;
  readonly fields: EntityRecord;
  /** The whole record was made here. It lies in no table yet. */
  readonly isNew?: boolean;
  /** Of a record without a number: the names of fields that the next synchronisation tells once it has one. */
  readonly dueWithNumber?: readonly string[];
}

/**
 * Changes of the entity store together with what it would then lack of the drafts. A record made here waits for those that
 * it belongs to.
 */
export function layDraftsOver(
  changes: EntityChangeSet,
  drafts: readonly Draft<RecordDraft>[],
  entities: EntitiesStateModel,
): EntityChangeSet {
  const find = recordFinder(changes, entities);
  const lacking = drafts.filter(({ value: { entityName, id, fields, isNew }, about = [] }) => {
    const record = find([entityName, id]);
    return record ? !holds(record, fields) : isNew && about.every(find);
  });
  const laid = [...groupBy(lacking, ({ value }) => value.entityName)].map(([name, ofType]) => {
    const records = ofType.map(({ value: { id, fields } }) => ({ ...find([name, id]), ...fields }));
    // Of two records with one id the later counts.
    return [name, { ...changes[name], items: [...(changes[name]?.items ?? []), ...records] }];
  });
  return { ...changes, ...Object.fromEntries(laid) };
}

type FindRecord = (name: RecordName) => EntityRecord | undefined;

/** Finds records as the changes will leave them. */
function recordFinder(changes: EntityChangeSet, entities: EntitiesStateModel): FindRecord {
  const received = memoize((entityName: string) => {
    const idField = sliceOf(entities, entityName)?.idField ?? '';
    return new Map(changes[entityName]?.items?.map((item) => [String(item[idField]), item]));
  });
  return ([entityName, id]) =>
    received(entityName).get(String(id)) ?? sliceOf(entities, entityName)?.entities[id];
}

/** Both as JSON has them: the dates of a draft are texts. */
function holds(record: EntityRecord, fields: EntityRecord): boolean {
  return Object.entries(fields).every(
    ([field, value]) => JSON.stringify(record[field] ?? null) === JSON.stringify(value ?? null),
  );
}
