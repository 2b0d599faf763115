import Dexie, { type Table, type Transaction } from 'dexie';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import { delay } from '../../core/utility/functions/functions';
import { parseJson, stringifyValue } from '../../core/utility/records/json';
import type { WriteRow } from '../storage-records';
import { type KeyRow, loadDeviceKey } from './device-key';
import { cipherWith, plainText, type RowCipher, type SealedText } from './row-cipher';
import { databaseName, tablesAddedByVersion } from './schema-versions';

export interface StoredRow extends SealedText {
  readonly id: EntityId;
  readonly modified?: Date;
  /** Of records that were made on this device: the later ones have the greater number. */
  readonly made?: number;
}

/** What happens to one table: it is emptied, then loses rows, then gets some. */
export interface TableChange {
  readonly table: string;
  readonly clear?: boolean;
  readonly remove?: readonly EntityId[];
  /** Takes away all rows with lower ids. */
  readonly removeBelow?: EntityId;
  readonly put?: readonly WriteRow[];
}

const keyTable = 'keys';
const loginTable = 'settings';

/** Milliseconds before what has failed is tried again. */
const pauseAfterFailure = 300;

/** The tables of the device. All that they hold of a record is encrypted; only ids and times are not. */
export class LocalDatabase {
  private constructor(
    private readonly db: Dexie,
    private readonly cipher: RowCipher,
  ) {}

  static async open(name = databaseName): Promise<LocalDatabase> {
    // What was written is on the disk before the write counts as done: phones run out of power.
    const db = new Dexie(name, { chromeTransactionDurability: 'strict' });
    tablesAddedByVersion.forEach((tables, at) =>
      db.version(at + 1).stores(Object.fromEntries(tables.map((table) => [table, '++id']))),
    );
    await db.open();
    return new LocalDatabase(db, await loadCipher(db.table(keyTable)));
  }

  /** All tables but the one with the key, which nobody reads, writes or empties. */
  get tableNames(): string[] {
    return this.db.tables.map(({ name }) => name).filter((name) => name !== keyTable);
  }

  async select(table: string): Promise<EntityRecord[]> {
    return (await this.decodeItems(await this.getRows(table))).filter((record) => record !== null);
  }

  /** The rows as they are stored: all of the table, or those of the given ids that it has. */
  async getRows(table: string, ids?: readonly EntityId[]): Promise<StoredRow[]> {
    const rows: Table<StoredRow, EntityId> = this.db.table(table);
    return this.tryTwice(async () =>
      ids ? (await rows.bulkGet([...ids])).filter((row) => row !== undefined) : rows.toArray(),
    );
  }

  /** One record a row; null for a row that cannot be read, which never harms the others. */
  decodeItems(rows: readonly StoredRow[]): Promise<(EntityRecord | null)[]> {
    return Promise.all(rows.map((row) => this.decode(row)));
  }

  /** Applies all changes or, when one fails, none. The rows of a table are encrypted while those before are written. */
  async commit(changes: readonly TableChange[]): Promise<void> {
    if (!changes.length) return;
    const first = await this.encode(changes[0]);
    const tables = [...new Set(changes.map(({ table }) => table))];
    await this.tryTwice(() =>
      this.db.transaction('rw', tables, async (transaction) =>
        Promise.race([this.apply(changes, first), abortOf(transaction)]),
      ),
    );
  }

  /**
   * Phones end what is under way, or close the whole database, as the application leaves the screen. A database that
   * could not be opened again at once would stay closed by itself.
   */
  private async tryTwice<T>(work: () => PromiseLike<T>): Promise<T> {
    try {
      return await work();
    } catch {
      await delay(pauseAfterFailure);
      if (!this.db.isOpen()) await this.db.open();
      return work();
    }
  }

  /** @param rows those of the first change */
  private async apply(changes: readonly TableChange[], rows: readonly StoredRow[]): Promise<void> {
    for (const [at, { table, clear, remove, removeBelow }] of changes.entries()) {
      if (clear) await this.db.table(table).clear();
      if (remove?.length) await this.db.table(table).bulkDelete([...remove]);
      if (removeBelow !== undefined) await this.db.table(table).where(':id').below(removeBelow).delete();
      const written = rows.length ? this.db.table(table).bulkPut(rows) : undefined;
      const next = changes.at(at + 1);
      [rows] = await Promise.all([next ? this.encodeMeanwhile(next) : [], written]);
    }
  }

  /** The transaction that is under way stays open for it. */
  private encodeMeanwhile(change: TableChange): Promise<StoredRow[]> {
    return Dexie.waitFor(Dexie.ignoreTransaction(() => this.encode(change)));
  }

  private encode({ table, put = [] }: TableChange): Promise<StoredRow[]> {
    // The login never lies in the database in clear text; it then lasts as long as the application runs.
    const isOpen = this.cipher === plainText && table === loginTable;
    const allowed = isOpen ? put.filter(({ mayLieOpen }) => mayLieOpen) : put;
    return Promise.all(
      allowed.map(async (row) => ({ ...row, ...(await this.cipher.encrypt(stringifyValue(row.data))) })),
    );
  }

  private async decode(row: StoredRow): Promise<EntityRecord | null> {
    try {
      return parseJson(await this.cipher.decrypt(row));
    } catch {
      // Damaged, or written without encryption or with a key that is gone: the server sends the record again.
      return null;
    }
  }
}

/**
 * Fails when the web view ends the transaction, as phones do with an application in the background. Whoever waits for
 * rows to be encrypted would not hear of it, and hold up all later writes for ever.
 */
function abortOf(transaction: Transaction): Promise<never> {
  return new Promise((_resolve, reject) =>
    transaction.on('abort', () => reject(new Error('the web view has ended the transaction'))),
  );
}

async function loadCipher(keys: Table<KeyRow, string>): Promise<RowCipher> {
  if (globalThis.crypto?.subtle) return cipherWith(await loadDeviceKey(keys));
  if (!(await keys.count())) await keys.put({ id: '1', key: null });
  return plainText;
}
