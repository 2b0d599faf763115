/* The same rows, read and written without any code of ours. */

interface Row {
  readonly id: IDBValidKey;
  readonly data: ArrayBuffer;
  /**
   * Random for each row and stored beside the data, since AES-CBC can't restore the first block
   * without it.
   */
  readonly iv: Uint8Array<ArrayBuffer>;
}

/**
 * Goes through the tables one after the other, but decrypts the rows of a table side by side. The
 * records are parsed and then dropped; what remains is their number.
 */
export async function readBare(tables: readonly string[]): Promise<number> {
  // Opened without a version, the database keeps the one it has. It must exist already: a newly
  // created one would lack the tables and the key.
  const database = await settled(indexedDB.open('OxelDB'));
  const key = await keyOf(database);
  const decoder = new TextDecoder();
  let count = 0;
  for (const table of tables) {
    const rows: Row[] = await settled(database.transaction(table).objectStore(table).getAll());
    const records = await Promise.all(
      rows.map(async ({ data, iv }) =>
        JSON.parse(decoder.decode(await crypto.subtle.decrypt({ name: 'AES-CBC', iv }, key, data))),
      ),
    );
    count += records.length;
  }
  database.close();
  return count;
}

export async function writeBare(answer: string, idFields: Readonly<Record<string, string>>): Promise<void> {
  const database = await settled(indexedDB.open('OxelDB'));
  const key = await keyOf(database);
  const encoder = new TextEncoder();
  const { Entities } = JSON.parse(answer) as {
    Entities: Record<string, { items: Record<string, IDBValidKey>[] }>;
  };
  // All encryption is finished before the transaction opens. An IndexedDB transaction commits
  // itself once no request is pending, so waiting for the cipher inside it would end it too early.
  const encrypted = await Promise.all(
    Object.entries(Entities).map(async ([table, { items }]) => {
      const rows = items.map(async (record) => {
        const iv = crypto.getRandomValues(new Uint8Array(16));
        const text = encoder.encode(JSON.stringify(record));
        return {
          id: record[idFields[table]],
          data: await crypto.subtle.encrypt({ name: 'AES-CBC', iv }, key, text),
          iv,
        };
      });
      return [table, await Promise.all(rows)] as const;
    }),
  );
  // With strict durability the completion is reported after the data has been flushed to the disk,
  // so that time is part of the measurement.
  const transaction = database.transaction(Object.keys(Entities), 'readwrite', { durability: 'strict' });
  // No key is passed, so the tables must take it from the row. A row with a known id is replaced.
  for (const [table, rows] of encrypted) for (const row of rows) transaction.objectStore(table).put(row);
  await new Promise((resolve, reject) => {
    transaction.oncomplete = resolve;
    transaction.onabort = reject;
  });
  database.close();
}

/** The bytes of each row of a table, as lists. */
export async function readBytes(table: string): Promise<{ data: number[]; iv: number[] }[]> {
  const database = await settled(indexedDB.open('OxelDB'));
  const rows: Row[] = await settled(database.transaction(table).objectStore(table).getAll());
  database.close();
  return rows.map(({ data, iv }) => ({ data: [...new Uint8Array(data)], iv: [...iv] }));
}

/** Alters one byte of a row's initialisation vector. */
export async function damageRow(table: string, id: number): Promise<void> {
  const database = await settled(indexedDB.open('OxelDB'));
  const rows = database.transaction(table, 'readwrite').objectStore(table);
  const row: Row = await settled(rows.get(id));
  // Flips the lowest bit. In CBC mode this alters just the first byte of the decrypted text: "{"
  // becomes "z", so decryption still succeeds but parsing as JSON fails. A second call undoes it.
  row.iv[0] ^= 1;
  // The transaction is still open here, because the code after the await runs directly behind the
  // success event of the read.
  await settled(rows.put(row));
  database.close();
}

/**
 * Rejects if the key was not created as extractable.
 */
export async function exportKey(): Promise<ArrayBuffer> {
  const database = await settled(indexedDB.open('OxelDB'));
  const key = await keyOf(database);
  database.close();
  return crypto.subtle.exportKey('raw', key);
}

/**
 * Takes the first row of the table of keys, and fails if there is none.
 */
async function keyOf(database: IDBDatabase): Promise<CryptoKey> {
  const [row] = await settled(database.transaction('keys').objectStore('keys').getAll());
  return row.key;
}

function settled<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
