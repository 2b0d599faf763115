/*
 * Compares values by content, lists by position and records by name in whatever order, calling
 * itself for what they hold.
 */
import type { ExpressionValue } from './expression-value';

type List = readonly ExpressionValue[];
type ValueRecord = Readonly<Record<string, ExpressionValue>>;

/** Whether two values are equal with all they hold. NaN equals itself; null differs from no value. */
export function deepEquals(a: ExpressionValue, b: ExpressionValue): boolean {
  if (a === b || (Number.isNaN(a) && Number.isNaN(b))) return true;
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false;
  if (isList(a)) return isList(b) && a.length === b.length && a.every((item, at) => deepEquals(item, b[at]));
  return !isList(b) && areRecordsEqual(a, b);
}

function areRecordsEqual(a: ValueRecord, b: ValueRecord): boolean {
  // Equal counts and each name of `a` found in `b` mean equal sets of names. `hasOwn` is what
  // tells `{ x: undefined }` from `{ y: undefined }`.
  const names = Object.keys(a);
  return (
    names.length === Object.keys(b).length &&
    names.every((name) => Object.hasOwn(b, name) && deepEquals(a[name], b[name]))
  );
}

function isList(value: List | ValueRecord): value is List {
  return Array.isArray(value);
}
