import { createSelector, type TypedSelector } from '@ngxs/store';
import type { EntityId, EntityRecord, EntitySlice } from '../../core/entities/entity-slice';
import type { EntityRecordOf, Settings } from '../../core/entities/entity-types';
import { type IdFilter, joinEntitiesByPath } from '../../core/entities/relations/join-entities-by-path';
import {
  localizeTranslationFields,
  type TranslationMap,
} from '../../core/entities/relations/localize-translation-fields';
import { memoizeByIdentity } from '../../core/utility/functions/memoize-by-identity';
import { EntitiesStateToken, sliceOf } from './entities-state.model';

/*
 * What takes time to compute is kept beside the records it was computed from, so that every selector of a
 * type shares it, however often one is made.
 */

export function selectEntitySlice(entityName: string) {
  return createSelector([EntitiesStateToken], (state) => sliceOf(state, entityName));
}

/** The phone may have lost all of them: the server sends them again. */
export const selectHasNoRecords = createSelector([EntitiesStateToken], (slices) =>
  Object.values(slices).every(({ ids }) => !ids.length),
);

export function selectEntitySlices(entityNames: readonly string[]) {
  return selectByName(entityNames, selectEntitySlice);
}

/** The records of a type: whole-number ids ascending, then all others in the order first stored. */
export function selectEntityList<Name extends string>(entityName: Name) {
  return createSelector([selectEntitiesMap(entityName)], (records) => listOf(records) as RecordList<Name>);
}

export function selectEntitiesMap<Name extends string>(entityName: Name) {
  return createSelector(
    [selectEntitySlice(entityName)],
    (slice) => (slice?.entities ?? noRecords) as Readonly<Record<string, EntityRecordOf<Name>>>,
  );
}

export function selectTranslatedEntityList<Name extends string>(entityName: Name) {
  return createSelector(
    [selectTranslatedEntitiesMap(entityName)],
    (records) => listOf(records) as RecordList<Name>,
  );
}

export function selectTranslatedEntitiesMap<Name extends string>(entityName: Name) {
  return createSelector(
    [selectRecordsOfSlice(entityName), selectTranslationMap()],
    (slice, translations) =>
      (slice ? translatedRecords(translations)(slice) : noRecords) as Readonly<
        Record<string, EntityRecordOf<Name>>
      >,
  );
}

export function selectEntityById<Name extends string>(entityName: Name, id: EntityId | null | undefined) {
  return createSelector([selectEntitiesMap(entityName)], (records) => recordOf(records, id));
}

export function selectEntityIds(entityName: string) {
  return createSelector([selectEntitySlice(entityName)], (slice) => slice?.ids ?? noIds);
}

export function selectActiveId(entityName: string) {
  return createSelector([selectEntitySlice(entityName)], (slice) => slice?.activeId ?? null);
}

export function selectActiveEntity<Name extends string>(entityName: Name) {
  return createSelector([selectEntitiesMap(entityName), selectActiveId(entityName)], (records, id) =>
    recordOf(records, id),
  );
}

/** The rows of records that belong together along a path of types; see `joinEntitiesByPath`. */
export function selectEntityGroups(
  path: readonly string[],
  mainEntity: string,
  drop: readonly string[] = [],
  filter: IdFilter = [],
) {
  return createSelector(
    [selectByName(path, selectRecordsOfSlice), selectTranslationMap()],
    (slices, translations) => joinEntitiesByPath(path, slices, mainEntity, translations, filter, drop),
  );
}

/** The server's texts by their keys, in the language of the user. */
export function selectTranslationMap() {
  return translationMapSelector;
}

/** A field of the server's options: null while there are none, the fallback when they lack the field. */
export function selectSetting<Field extends keyof Settings & string>(
  field: Field,
  fallback: Settings[Field] | null = null,
) {
  return createSelector([selectEntityList('Settings')], ([settings]) => {
    if (!settings) return null;
    return field in settings ? (settings[field] ?? null) : fallback;
  });
}

type RecordList<Name extends string> = readonly EntityRecordOf<Name>[];
type Records<T = EntityRecord> = Readonly<Record<string, T>>;

const noRecords: Records<never> = {};
const noIds: readonly EntityId[] = [];

const translationMapSelector = createSelector(
  [selectEntityList('TranslationKey'), selectEntityList('Translation')],
  (keys, translations): TranslationMap => {
    const texts = new Map<number | undefined, string>();
    for (const { TextNr, Text } of translations) if (!texts.has(TextNr)) texts.set(TextNr, Text ?? '');
    return new Map(
      keys.flatMap(({ Id, NR }) => (Id !== undefined && texts.has(NR) ? [[Id, texts.get(NR)!]] : [])),
    );
  },
);

/** Two slices that differ only in their active id are one here: choosing a record changes no list. */
function selectRecordsOfSlice(entityName: string) {
  return createSelector([selectEntitySlice(entityName)], (slice) => slice && firstWithRecords(slice));
}

const slicesOfRecords = new WeakMap<Records, EntitySlice>();

function firstWithRecords(slice: EntitySlice): EntitySlice {
  const known = slicesOfRecords.get(slice.entities);
  if (!known) slicesOfRecords.set(slice.entities, slice);
  return known ?? slice;
}

const listOf = memoizeByIdentity((records: Records): readonly EntityRecord[] => Object.values(records));

const translatedRecords = memoizeByIdentity((translations: TranslationMap) =>
  memoizeByIdentity(({ entities, fields }: EntitySlice): Records =>
    Object.fromEntries(
      Object.entries(entities).map(([id, record]) => [
        id,
        localizeTranslationFields(translations, record, fields),
      ]),
    ),
  ),
);

function recordOf<T>(records: Records<T>, id: EntityId | null | undefined): T | null {
  return id !== null && id !== undefined && Object.hasOwn(records, id) ? records[id] : null;
}

function selectByName<T>(names: readonly string[], selectOne: (name: string) => TypedSelector<T>) {
  return createSelector(names.map(selectOne) as [TypedSelector<T>], (...values: T[]) =>
    Object.fromEntries(names.map((name, at) => [name, values[at]])),
  );
}
