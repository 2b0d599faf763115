import type { LocalChanges } from '../../../core/entities/entity-changes';
import type { SyncContext } from '../../../core/entities/sync-context';
import { describeData } from '../../../storage/log/describe-data';

/** What the cache holds of one entity type's changes that the server has not confirmed. */
export interface PendingEntity {
  readonly name: string;
  readonly changesToWrite: LocalChanges[string];
}

export type PendingChanges = Readonly<Partial<Record<SyncContext, readonly PendingEntity[]>>>;

/** The changes of each context that synchronisations of this run have carried to the server. */
export type OfferedChanges = Readonly<Partial<Record<SyncContext, readonly string[]>>>;

/** The context to synchronise for changes that the server has not been offered yet; the active one goes first. */
export function contextWithNewChanges(
  pending: PendingChanges,
  offered: OfferedChanges,
  activeContext: SyncContext,
): SyncContext | null {
  const contexts = (Object.keys(pending) as SyncContext[]).filter((context) =>
    changesIn(pending, context).some((change) => !offered[context]?.includes(change)),
  );
  return contexts.includes(activeContext) ? activeContext : (contexts[0] ?? null);
}

/** Whether something is still pending although the server has been offered it. */
export function hasOffered(offered: OfferedChanges, pending: PendingChanges): boolean {
  return (Object.keys(pending) as SyncContext[]).some((context) =>
    changesIn(pending, context).some((change) => offered[context]?.includes(change)),
  );
}

export function changesIn(pending: PendingChanges, context: SyncContext): string[] {
  return (pending[context] ?? []).flatMap(({ name, changesToWrite }) =>
    Object.entries(changesToWrite).flatMap(([id, fields]) =>
      Object.entries(fields).map(([field, value]) => JSON.stringify([name, id, field, value])),
    ),
  );
}

export function describePending(pending: PendingChanges): string {
  const entities = Object.values(pending).flat();
  return entities.map(({ name, changesToWrite }) => `${name} ${describeData(changesToWrite)}`).join(',');
}
