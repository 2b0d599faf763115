import { isValidDate } from '../../dates/date-tests';
import { isFunction } from '../values/type-tests';
import { getByPath } from './records';

export type Comparison<T> = (a: T, b: T) => number;

/** A member name, a path of member names, or a comparison of two elements. */
export type SortKey<T> = string | readonly string[] | Comparison<T>;

export function asArray<T>(value: T | readonly T[]): readonly T[] {
  return Array.isArray(value) ? value : [value as T];
}

/** A sorted copy. The first key that finds two elements unequal decides; equal ones keep their order. */
export function sortBy<T>(list: readonly T[], ...keys: readonly SortKey<T>[]): T[] {
  const comparisons = keys.map((key) => toComparison(key));
  return [...list].sort((a, b) => {
    for (const compare of comparisons) {
      const order = compare(a, b);
      if (order) return order;
    }
    return 0;
  });
}

/** The elements by their keys, both in the order of the list. */
export function groupBy<T, Key>(list: readonly T[], keyOf: (element: T) => Key): Map<Key, T[]> {
  const groups = new Map<Key, T[]>();
  for (const element of list) {
    const key = keyOf(element);
    const group = groups.get(key);
    if (group) group.push(element);
    else groups.set(key, [element]);
  }
  return groups;
}

function toComparison<T>(key: SortKey<T>): Comparison<T> {
  if (isFunction(key)) return key as Comparison<T>;
  const path = asArray<string>(key as string | readonly string[]);
  return (a, b) => compareValues(getByPath(a, path), getByPath(b, path));
}

function compareValues(a: unknown, b: unknown): number {
  const [left, right] = isValidDate(a) && isValidDate(b) ? [a.getTime(), b.getTime()] : [a, b];
  if ((left as number) < (right as number)) return -1;
  return (left as number) > (right as number) ? 1 : 0;
}
