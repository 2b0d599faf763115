/** The keys of the open entries; a text and a number are never the same key. */
export type EntryKeys = ReadonlySet<unknown>;

/** Infinity among the keys opens every entry. */
export const isOpen = (open: EntryKeys | undefined, key: unknown) =>
  !!open && (open.has(key) || open.has(Infinity));

export const withOpened = (open: EntryKeys, keys: Iterable<unknown> = []): EntryKeys =>
  new Set([...open, ...keys]);

/** Without a key every entry closes. */
export function withToggled(open: EntryKeys, key: unknown): EntryKeys {
  if (key == null) return new Set();
  return open.has(key) ? new Set([...open].filter((other) => other !== key)) : withOpened(open, [key]);
}
