import type { EntityId, EntityRecord, EntityTypeDescription } from './entity-slice';

/** What the database reports of one entity type after start-up and after each synchronisation. */
export interface EntityChange {
  readonly items?: readonly EntityRecord[];
  readonly deletedKeys?: readonly EntityId[];
  readonly type?: EntityTypeDescription;
}

/** Changes of one entity type, or some of them. */
export type NamedChange = readonly [entityName: string, change: EntityChange];

export type EntityChangeSet = Readonly<Record<string, EntityChange>>;

/** Entity name to record id, as text, to the fields changed on this device and their new values. */
export type LocalChanges = Readonly<Record<string, Readonly<Record<string, EntityRecord>>>>;

/** What a request tells the server. Null stands for a record that was deleted. */
export type ReportedChanges = Readonly<Record<string, Readonly<Record<string, EntityRecord | null>>>>;
