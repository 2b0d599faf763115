import type { DataType } from '../../core/entities/data-type';
import type { EntityId } from '../../core/entities/entity-slice';
import { EntitySchema, isCustomEntityName } from '../../core/entities/entity-schema';
import { SyncContext } from '../../core/entities/sync-context';
import { isDefined } from '../../core/utility/values/type-tests';
import type { CacheRegistration, EntityIdInfo } from '../storage-records';
import { type CacheItem, createCacheItem, forgetChanges, hasPendingChanges, toKeys } from './cache-item';

type ItemsByName = ReadonlyMap<string, CacheItem>;

/**
 * The books: which records of which type the device holds in each sync context, and what waits for the server.
 * Every change gives new books.
 */
export class EntityCache {
  static readonly empty = new EntityCache({
    [SyncContext.Default]: new Map(),
    [SyncContext.CallPool]: new Map(),
    [SyncContext.CustomerBase]: new Map(),
    [SyncContext.CustomerList]: new Map(),
  });

  private constructor(private readonly contexts: Readonly<Record<SyncContext, ItemsByName>>) {}

  getItem(name: string, context: SyncContext): CacheItem | null {
    return this.contexts[context].get(name) ?? null;
  }

  getItems(context: SyncContext): CacheItem[] {
    return [...this.contexts[context].values()];
  }

  setItem(item: CacheItem, context: SyncContext): EntityCache {
    return new EntityCache({
      ...this.contexts,
      [context]: new Map(this.contexts[context]).set(item.name, item),
    });
  }

  /** Changes nothing where the type is not registered. */
  update(name: string, context: SyncContext, change: (item: CacheItem) => CacheItem): EntityCache {
    const item = this.getItem(name, context);
    return item ? this.setItem(change(item), context) : this;
  }

  /**
   * The context that keeps the books of a type. Screens of another context also change records of types that
   * only the technician's own data know.
   */
  contextKeeping(name: string, context: SyncContext): SyncContext {
    return this.getItem(name, context) ? context : SyncContext.Default;
  }

  /** Ids as the type's table has them, also where nothing of the type is registered. */
  toKeys(ids: readonly EntityId[], name: string, context: SyncContext): EntityId[] {
    const item = this.getItem(name, this.contextKeeping(name, context));
    const idType = item?.idType ?? idTypeInSchema(name);
    return idType === undefined ? [...ids] : toKeys(ids, idType);
  }

  getLocalChanges(): Partial<Record<SyncContext, CacheItem[]>> {
    return Object.fromEntries(
      Object.values(SyncContext)
        .map((context) => [context, this.getItems(context).filter(hasPendingChanges)] as const)
        .filter(([, items]) => items.length),
    );
  }

  register(registration: CacheRegistration): EntityCache {
    const { entityIdFields } = registration;
    return registrationsIn(registration).reduce<EntityCache>(
      (cache, [name, context]) =>
        cache.setItem(registered(cache.getItem(name, context), name, entityIdFields[name]), context),
      this,
    );
  }

  /** Forgets everything but the technician's own records of the types that keep their table, as the server knows them. */
  clear(keep: readonly string[]): EntityCache {
    return this.getItems(SyncContext.Default)
      .filter(({ name, customEntity }) => keep.includes(name) && !customEntity)
      .reduce<EntityCache>(
        (cache, item) => cache.setItem(forgetChanges(item), SyncContext.Default),
        EntityCache.empty,
      );
  }
}

export function registrationsIn({
  entitiesPerSyncContext,
}: CacheRegistration): [name: string, context: SyncContext][] {
  return Object.values(SyncContext).flatMap((context) =>
    (entitiesPerSyncContext[context] ?? []).map((name): [string, SyncContext] => [name, context]),
  );
}

/** What is known of a type already is only replaced by something, never by nothing. */
function registered(known: CacheItem | null, name: string, info: EntityIdInfo | undefined): CacheItem {
  const customEntity = isCustomEntityName(name);
  if (!known) return createCacheItem({ ...info, name, customEntity });
  return {
    ...known,
    idType: info?.idType ?? known.idType,
    idField: info?.idField || known.idField,
    modifiedField: info?.modifiedField || known.modifiedField,
    customEntity,
  };
}

function idTypeInSchema(name: string): DataType | undefined {
  const slice = isCustomEntityName(name) ? null : EntitySchema[name as keyof typeof EntitySchema];
  return isDefined(slice) ? slice.fields[slice.idField]?.type : undefined;
}
