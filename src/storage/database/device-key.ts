import type { Table } from 'dexie';

export interface KeyRow {
  readonly id: string;
  /** Empty where the web view offered no encryption. */
  readonly key: CryptoKey | null;
}

/**
 * The key that this device made at its first start; it can never be taken out. A new one is made only when
 * there certainly is none yet: it would make every stored row unreadable, unsent work included. A table that
 * cannot be read therefore is a failure.
 */
export async function loadDeviceKey(keys: Table<KeyRow, string>): Promise<CryptoKey> {
  return (await readKey(keys)) ?? storeUnlessPresent(keys, await makeKey());
}

async function readKey(keys: Table<KeyRow, string>): Promise<CryptoKey | null> {
  return (await keys.toArray()).at(-1)?.key ?? null;
}

/** A second window may have been faster. */
function storeUnlessPresent(keys: Table<KeyRow, string>, key: CryptoKey): Promise<CryptoKey> {
  return keys.db.transaction('rw', keys, async () => {
    const present = await readKey(keys);
    if (!present) await keys.put({ id: '1', key });
    return present ?? key;
  });
}

function makeKey(): Promise<CryptoKey> {
  return crypto.subtle.generateKey({ name: 'AES-CBC', length: 256 }, false, ['encrypt', 'decrypt']);
}
