import type { DataType } from '../core/entities/data-type';
import type { EntityChange, LocalChanges, ReportedChanges } from '../core/entities/entity-changes';
import type { EntityId } from '../core/entities/entity-slice';
import type { SyncContext } from '../core/entities/sync-context';

/* What passes between the application and its database. All of it crosses to the worker as copies. */

/** A record on its way into a table. Fields beside these are stored with it, in the clear. */
export interface WriteRow {
  readonly id: EntityId;
  /** The record's JSON text; anything else is turned into text. */
  readonly data: unknown;
  /** When the server changed the record; local writes have none. */
  readonly modified?: Date;
  /** The fields that the next synchronisation takes to the server. */
  readonly propsToWrite?: readonly string[];
  /** A row of "settings" that is no more secret than the records: it is also stored where nothing is encrypted. */
  readonly mayLieOpen?: boolean;
  readonly [field: string]: unknown;
}

/** What is open for customers, by its types: it is stored, and need not be among the technician's own records. */
export type RecordsOfCustomers = Readonly<Record<string, readonly EntityId[]>>;

export interface UpsertOptions {
  /** False where the server knows the fields already: no synchronisation has to tell it. */
  readonly writeCache?: boolean;
  /** Whether the caller wants to synchronise at once. */
  readonly immediateWrite?: boolean;
}

export interface EntityWrite {
  readonly entityName: string;
  readonly updated: readonly WriteRow[];
}

/** Writes of one sync context. */
export interface ContextWrites {
  readonly writes: readonly EntityWrite[];
  readonly context: SyncContext;
  readonly options?: UpsertOptions;
}

export interface EntityDelete {
  readonly entityName: string;
  readonly deleted: readonly EntityId[];
}

/** Deletions in one sync context. */
export interface ContextDeletes {
  readonly deletes: readonly EntityDelete[];
  readonly context: SyncContext;
}

/** All of it is empty for a type that the server has yet to describe. */
export interface EntityIdInfo {
  readonly idField: string;
  readonly idType?: DataType;
  readonly modifiedField: string;
}

export interface CacheRegistration {
  readonly entitiesPerSyncContext: Readonly<Partial<Record<SyncContext, readonly string[]>>>;
  readonly entityIdFields: Readonly<Record<string, EntityIdInfo>>;
}

export interface IdToLoad {
  readonly id: EntityId;
  readonly entityName: string;
  readonly syncContext: SyncContext;
}

/** What the answer to a synchronisation brings of each entity type; all of it may be missing. */
export interface SyncAnswer {
  readonly Entities?: Readonly<Record<string, EntityChange | null>> | null;
}

/** What a queued request still has to tell the server. */
export interface QueuedChanges {
  readonly ws: string;
  readonly localChanges: ReportedChanges;
}

/** What an answer to a synchronisation meets on the device. */
export interface SyncSituation {
  readonly context: SyncContext;
  readonly queued: readonly QueuedChanges[];
  /** The changes that the synchronisation has carried to the server. */
  readonly sent: LocalChanges;
}

export interface DeletedEntities {
  readonly name: string;
  readonly deletedKeys: readonly EntityId[];
}

export interface SyncLogEntry {
  readonly message: string;
  readonly timestamp: Date;
}

export interface SyncResponseResult {
  readonly entitiesWithDelete: readonly DeletedEntities[];
  readonly logs: readonly SyncLogEntry[];
}
