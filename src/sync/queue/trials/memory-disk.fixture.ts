import type { EntityId, EntityRecord } from '../../../core/entities/entity-slice';
import { parseJson, stringifyValue } from '../../../core/utility/records/json';
import { LocalDatabase, type StoredRow, type TableChange } from '../../../storage/database/local-database';
import { tablesAddedByVersion } from '../../../storage/database/schema-versions';

type Tables = Map<string, Map<EntityId, string>>;

/** The tables of a phone without encryption, so that thousands of days pass in seconds. */
export class MemoryDisk {
  private readonly tables: Tables = new Map(
    tablesAddedByVersion.flat().map((table) => [table, new Map<EntityId, string>()]),
  );

  private readonly failures = new Map<string, number>();
  /** Characters that one transaction can still write. */
  room = Infinity;

  /** `access` stands between the application and the disk: it takes time, and a dead one comes to nothing. */
  open(access: <T>(act: () => T) => Promise<T>): void {
    const { tables } = this;
    const rowsOf = (table: string, ids?: readonly EntityId[]) =>
      [...tables.get(table)!].filter(([id]) => !ids || ids.includes(id)).map(([id, data]) => ({ id, data }));
    const decode = ({ data }: { data: unknown }) => parseJson<EntityRecord>(data);
    const database = {
      tableNames: [...tables.keys()].filter((table) => table !== 'keys'),
      select: (table: string) => access(() => rowsOf(table).map(decode)),
      getRows: (table: string, ids?: readonly EntityId[]) =>
        access(() => {
          this.failWhenAsked(table);
          return rowsOf(table, ids);
        }),
      getIds: (table: string) => access(() => [...tables.get(table)!.keys()]),
      decodeItems: async (rows: readonly StoredRow[]) => rows.map((row) => decode(row as { data: unknown })),
      commit: (changes: readonly TableChange[]) =>
        access(() => {
          if (JSON.stringify(changes).length > this.room) throw new Error('quota exceeded');
          for (const change of changes) this.apply(change);
        }),
    };
    vi.spyOn(LocalDatabase, 'open').mockResolvedValue(database as unknown as LocalDatabase);
  }

  replaceRequests(entries: readonly EntityRecord[]): void {
    const put = entries.map((entry) => ({ id: (entry['item'] as { guid: string }).guid, data: entry }));
    this.apply({ table: 'requests', clear: true, put });
  }

  failNextReads(table: string, count: number): void {
    this.failures.set(table, count);
  }

  read(table: string): EntityRecord[] {
    return [...this.tables.get(table)!.values()].map((data) => parseJson<EntityRecord>(data)!);
  }

  private failWhenAsked(table: string): void {
    const count = this.failures.get(table) ?? 0;
    if (!count) return;
    this.failures.set(table, count - 1);
    throw new Error('disk busy');
  }

  private apply({ table, clear, remove = [], put = [] }: TableChange): void {
    const rows = this.tables.get(table)!;
    if (clear) rows.clear();
    for (const id of remove) rows.delete(id);
    for (const { id, data } of put) rows.set(id, stringifyValue(data));
  }
}
