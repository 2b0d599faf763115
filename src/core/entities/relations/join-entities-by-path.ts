import { asArray } from '../../utility/records/lists';
import type { EntityId, EntityRecord, EntitySlice } from '../entity-slice';
import type { EntityGroup, EntitySlices } from './entity-group';
import { findLookupPair, type LookupPair } from './find-lookup-pair';
import { localizeTranslationFields, type TranslationMap } from './localize-translation-fields';
import { type EntityRecords, type PlacedRecord, recordsWith } from './record-index';

/** Which records of the first type count: these ids, those it holds for, or all of them for an empty list. */
export type IdFilter =
  | EntityId
  | readonly (EntityId | null | undefined)[]
  | ((record: EntityRecord) => boolean)
  | null
  | undefined;

/**
 * Joins the records along a path of types. Up to the main type every match makes a row; what comes after it
 * is looked up and added to the rows there are. `drop` names the types that are only passed through.
 */
export function joinEntitiesByPath(
  path: readonly string[],
  slices: EntitySlices,
  main: string,
  translations: TranslationMap,
  filter: IdFilter,
  drop: readonly string[],
): EntityGroup[] {
  const [first, ...others] = path;
  const slice = slices[first];
  if (!slice) return [];

  const localized = (record: EntityRecord, { fields }: EntitySlice) =>
    localizeTranslationFields(translations, record, fields);

  let groups: EntityGroup[] = filterRecords(slice.entities, filter).map((record) => ({
    [first]: localized(record, slice),
  }));
  let earlier = first;
  let isMainReached = first === main;

  for (const later of others) {
    const target = slices[later];
    if (!target || !hasRecords(target)) return isMainReached ? groups : [];
    const pair = findLookupPair(slices, earlier, later);
    if (!pair.targetLookupProp) return [];

    const step: JoinStep = { earlier, later, pair, records: target.entities };
    if (isMainReached) {
      groups = groups.map((group) => {
        const record = lookUp(group, step);
        return record ? { ...group, [later]: localized(record, target) } : group;
      });
    } else {
      groups = match(groups, step).map(({ group, record }) => {
        const joined = { ...group, [later]: localized(record, target) };
        return drop.includes(earlier) ? without(joined, earlier) : joined;
      });
      if (!groups.length) return [];
    }
    isMainReached ||= later === main;
    earlier = later;
  }
  return groups;
}

interface JoinStep {
  readonly earlier: string;
  readonly later: string;
  readonly pair: LookupPair;
  readonly records: EntityRecords;
}

interface Match extends PlacedRecord {
  readonly group: EntityGroup;
}

/** The record stored under the group's value, if it is the one that the value means. */
function lookUp(group: EntityGroup, { earlier, pair, records }: JoinStep): EntityRecord | undefined {
  const key = String(group[earlier]?.[pair.sourceLookupProp]);
  const record = Object.hasOwn(records, key) ? records[key] : undefined;
  // A record's key may be that of another link: package 7 need not belong to purchase 7.
  return record && String(record[pair.targetLookupProp]) === key ? record : undefined;
}

/** Every record with every group that it belongs to: in the order of the records, then of the groups. */
function match(groups: readonly EntityGroup[], step: JoinStep): Match[] {
  return groups
    .flatMap((group) => recordsOf(group, step).map((placed) => ({ ...placed, group })))
    .sort((a, b) => a.place - b.place);
}

function recordsOf(group: EntityGroup, { earlier, later, pair, records }: JoinStep): readonly PlacedRecord[] {
  const value = group[earlier]?.[pair.sourceLookupProp];
  const own = recordsWith(records, pair.targetLookupProp, value);
  if (earlier !== 'TourData' || later !== 'Task') return own;
  // The calls inside a container call travel with their container.
  const carried = recordsWith(records, 'TourNr', value)
    .flatMap(({ record }) => recordsWith(records, 'CarrierTaskNr', record['Nr']))
    .filter(({ record }) => record[pair.targetLookupProp] !== value);
  return [...own, ...carried];
}

function filterRecords(records: EntityRecords, filter: IdFilter): EntityRecord[] {
  if (typeof filter === 'function') return Object.values(records).filter(filter);
  const ids = asArray(filter ?? []);
  if (!ids.length) return Object.values(records);
  const wanted = new Set(ids.filter((id) => id !== null && id !== undefined).map(String));
  if (wanted.size > 1) return Object.keys(records).flatMap((key) => (wanted.has(key) ? [records[key]] : []));
  return [...wanted].flatMap((key) => (Object.hasOwn(records, key) ? [records[key]] : []));
}

function hasRecords({ ids }: EntitySlice): boolean {
  return ids.length > 0;
}

function without(group: EntityGroup, name: string): EntityGroup {
  const { [name]: _dropped, ...rest } = group;
  return rest;
}
