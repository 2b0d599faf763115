/** What names things: a record, a map, a list of pairs or a table. */
export type Entries<T> = Readonly<Record<string, T>> | Iterable<readonly [string, T]>;

/** As a map, in the order given: a name such as "constructor" is in it only when it was put there. */
export function toMap<T>(entries: Entries<T>): ReadonlyMap<string, T> {
  return new Map(isIterable(entries) ? entries : Object.entries(entries));
}

function isIterable<T>(entries: Entries<T>): entries is Iterable<readonly [string, T]> {
  return Symbol.iterator in entries;
}
