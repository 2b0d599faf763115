import { isDefined } from '../values/type-tests';

/**
 * The value reached by following the path member by member, or the fallback where the path breaks off.
 * A null that stands at its very end is the value.
 */
export function getByPath<T = unknown>(value: unknown, path: readonly string[] | null | undefined): T | null;
export function getByPath<T = unknown, F = null>(
  value: unknown,
  path: readonly string[] | null | undefined,
  fallback: F,
): T | F;
export function getByPath(
  value: unknown,
  path: readonly string[] | null | undefined,
  fallback: unknown = null,
) {
  if (!path?.length) return fallback;
  let reached = value;
  for (const name of path) {
    if (!isDefined(reached)) return fallback;
    reached = (reached as Record<string, unknown>)[name];
  }
  return reached === undefined ? fallback : reached;
}

export function omitKeys<T extends object, K extends keyof T>(
  record: T,
  keys: readonly (K | string | number)[],
): Omit<T, K> {
  const omitted = new Set(keys.map(String));
  return filterMembers(record, (name) => !omitted.has(name)) as Omit<T, K>;
}

export function pickKeys<T extends object, K extends keyof T>(
  record: T,
  names: readonly (K | string)[],
): Pick<T, K> {
  const picked = new Set(names.map(String));
  return filterMembers(record, (name) => picked.has(name)) as Pick<T, K>;
}

export function isEmptyObject(record: object): boolean {
  return Object.keys(record).length === 0;
}

/** Whether two records hold the same values under the same names, in whatever order. */
export function haveSameEntries(a: Readonly<Record<string, unknown>>, b: typeof a): boolean {
  const names = Object.keys(a);
  return (
    names.length === Object.keys(b).length &&
    names.every((name) => Object.hasOwn(b, name) && Object.is(a[name], b[name]))
  );
}

export function filterMembers(record: object, isWanted: (name: string, value: unknown) => boolean): object {
  return Object.fromEntries(Object.entries(record).filter((member) => isWanted(...member)));
}
