import { DataType } from '../../src/core/entities/data-type';
import { type EntityName, EntitySchema, isCustomEntityName } from '../../src/core/entities/entity-schema';
import type { EntityId, EntityRecord, EntityTypeDescription } from '../../src/core/entities/entity-slice';
import { toLocalIsoSeconds } from '../../src/core/dates/iso-texts';
import { withOddDates } from '../odd/odd-dates';
import { tidyRecord } from '../odd/tidy-record';
import { type RecordField, wholeRecord } from './whole-record';
import type { WireRecord } from './wire-record';

export type RecordSet = Readonly<Record<string, readonly EntityRecord[]>>;

interface StoredRecord {
  readonly record: EntityRecord;
  /** Whole seconds since 1970, as precise as devices send it back. */
  readonly modified: number;
}

/** The server's data, in memory. */
export class RecordStore {
  private readonly tables = new Map<string, Map<EntityId, StoredRecord>>();
  private odd = false;

  constructor(
    records: RecordSet,
    /** The types that only this server knows. */
    readonly ownTypes: Readonly<Record<string, EntityTypeDescription>>,
    private sent = 0,
  ) {
    for (const [entity, rows] of Object.entries(records)) for (const row of rows) this.put(entity, row);
  }

  /** Changes what it is given, as some servers do, and writes in ways of its own what nobody has set. */
  get isOdd(): boolean {
    return this.odd;
  }

  set isOdd(isOdd: boolean) {
    this.odd = isOdd;
    for (const [entity, table] of this.tables)
      for (const [id, { record, modified }] of table)
        table.set(id, { record: this.asStored(entity, record), modified });
  }

  /** The newest modification time that any device has heard of. */
  get newestSent(): number {
    return this.sent;
  }

  get entityNames(): string[] {
    return [...this.tables.keys()];
  }

  all<Name extends EntityName>(entity: Name): WireRecord<Name>[];
  all(entity: string): EntityRecord[];
  all(entity: string): EntityRecord[] {
    return [...this.table(entity).values()].map(({ record }) => record);
  }

  find<Name extends EntityName>(entity: Name, id: EntityId | null | undefined): WireRecord<Name> | undefined;
  find(entity: string, id: EntityId | null | undefined): EntityRecord | undefined;
  find(entity: string, id: EntityId | null | undefined): EntityRecord | undefined {
    return id == null ? undefined : this.table(entity).get(id)?.record;
  }

  put<Name extends EntityName>(entity: Name, record: WireRecord<Name>): void;
  put(entity: string, record: EntityRecord): void;
  put(entity: string, record: EntityRecord): void {
    const modified = this.nextModified();
    const { idField, modifiedField } = this.keysOf(entity);
    const stamp = modifiedField ? { [modifiedField]: toLocalIsoSeconds(new Date(modified * 1000)) } : {};
    const table = this.tables.get(entity) ?? new Map<EntityId, StoredRecord>();
    const kept = this.asStored(entity, this.odd ? tidyRecord(record) : record);
    table.set(record[idField] as EntityId, { record: { ...kept, ...stamp }, modified });
    this.tables.set(entity, table);
  }

  /** False when there is no such record. */
  change<Name extends EntityName>(entity: Name, id: EntityId, fields: Partial<WireRecord<Name>>): boolean;
  change(entity: string, id: EntityId, fields: EntityRecord): boolean;
  change(entity: string, id: EntityId, fields: EntityRecord): boolean {
    const record = this.find(entity, id);
    if (record) this.put(entity, { ...record, ...fields });
    return record !== undefined;
  }

  create(entity: string, id: EntityId, fields: EntityRecord): void {
    this.put(entity, { ...fields, [this.keysOf(entity).idField]: id });
  }

  remove(entity: string, id: EntityId): void {
    this.tables.get(entity)?.delete(id);
  }

  nextNumber(entity: string): number {
    return Math.max(0, ...[...this.table(entity).keys()].map(Number)) + 1;
  }

  idOf(entity: string, record: EntityRecord): EntityId {
    return record[this.keysOf(entity).idField] as EntityId;
  }

  /** An id as the table keeps it: in requests and addresses every id is a text. */
  readId(entity: string, id: string): EntityId {
    return this.hasNumbers(entity) ? Number(id) : id;
  }

  hasNumbers(entity: string): boolean {
    return this.keysOf(entity).idType === DataType.TInt;
  }

  /** Types without a modified field never count as newer than what a device holds. */
  isNewer(entity: string, id: EntityId, since: number): boolean {
    return this.keysOf(entity).modifiedField !== '' && (this.table(entity).get(id)?.modified ?? 0) > since;
  }

  /** From now on every change is later than this time, so that a device that has it will be told. */
  rememberSent(modified: number): void {
    this.sent = Math.max(this.sent, modified);
  }

  modifiedOf(entity: string, id: EntityId): number {
    return this.table(entity).get(id)?.modified ?? 0;
  }

  private nextModified(): number {
    return Math.max(Math.floor(Date.now() / 1000), this.sent + 1);
  }

  private table(entity: string): ReadonlyMap<EntityId, StoredRecord> {
    return this.tables.get(entity) ?? new Map<EntityId, StoredRecord>();
  }

  private asStored(entity: string, record: EntityRecord): EntityRecord {
    const fields = this.fieldsOf(entity);
    const whole = wholeRecord(record, fields);
    return this.odd ? withOddDates(whole, fields) : whole;
  }

  private fieldsOf(entity: string): readonly RecordField[] {
    if (!isCustomEntityName(entity)) return Object.values(EntitySchema[entity as EntityName].fields);
    const { names = [], types = [] } = this.ownTypes[entity] ?? {};
    return names.map((name, place) => ({ name, type: types[place] }));
  }

  private keysOf(entity: string): { idField: string; idType: DataType; modifiedField: string } {
    if (isCustomEntityName(entity)) {
      const { idProp = 'GUID', idPropType = DataType.TGUID, modifiedProp = '' } = this.ownTypes[entity] ?? {};
      return { idField: idProp, idType: idPropType, modifiedField: modifiedProp };
    }
    const { idField, modifiedField, fields } = EntitySchema[entity as EntityName];
    return { idField, idType: fields[idField].type, modifiedField };
  }
}
