/*
 * Derives a type from a run-time value by descending through its lists and records. A list gets
 * one item type, the union of what its items are, and records among the items are first grouped by
 * their property names.
 */
import { isPlainObject } from '../../../core/utility/values/type-tests';
import { anyPlaceholderValue } from '../values/expression-value';
import { basicTypes } from './basic-types';
import type { ExpressionType } from './expression-type';
import { ListType } from './list-type';
import { ObjectShapeType } from './object-shape-type';
import { truthTypes } from './truth-types';
import { UnionType } from './union-type';

/** Values that hold no others share one type object for each kind. */
export function typeOfValue(value: unknown): ExpressionType {
  switch (typeof value) {
    case 'string':
      return basicTypes.string;
    case 'number':
      return basicTypes.number;
    case 'boolean':
      return value ? truthTypes.true : truthTypes.false;
    case 'object':
      return typeOfObject(value);
    default:
      // Among others `undefined` ends here, so a property without a value has the type `unknown`.
      return value === anyPlaceholderValue ? basicTypes.any : basicTypes.unknown;
  }
}

function typeOfObject(value: object | null): ExpressionType {
  if (value === null) return basicTypes.null;
  if (Array.isArray(value)) return new ListType(typeOfItems(value));
  return isPlainObject(value) ? typeOfRecord(value) : basicTypes.unknown;
}

function typeOfRecord(record: Readonly<Record<string, unknown>>): ObjectShapeType {
  return new ObjectShapeType(Object.entries(record).map(([name, value]) => [name, typeOfValue(value)]));
}

/** Records with the same properties make one type, each property of which fits all of them. */
function typeOfItems(items: readonly unknown[]): ExpressionType {
  // Since simple values share type objects, a thousand strings leave a single entry in the set.
  const types = new Set(items.map(typeOfValue));
  const shapes = new Map<string, ObjectShapeType[]>();
  const others: ExpressionType[] = [];
  for (const type of types) {
    if (type.kind !== 'object') {
      others.push(type);
      continue;
    }
    // Sorting makes the order of properties irrelevant, and JSON keeps one name 'a,b' apart from
    // the two names 'a' and 'b'.
    const names = JSON.stringify([...type.properties.keys()].sort());
    const alike = shapes.get(names);
    if (alike) alike.push(type);
    else shapes.set(names, [type]);
  }
  // `[{ a: 1 }, { a: 'x' }]` forms one group and gives `{ a: number or string }`. With `[{ a: 1,
  // b: 2 }, { a: 1 }]` there are two groups, of which the union keeps the wider `{ a: number }`.
  return UnionType.create([...Array.from(shapes.values(), uniteProperties), ...others]);
}

/**
 * Expects at least one record, and the same names in all of them; the `!` below relies on that.
 */
function uniteProperties(records: readonly ObjectShapeType[]): ObjectShapeType {
  return new ObjectShapeType(
    Array.from(records[0].properties.keys(), (name) => [
      name,
      UnionType.create(records.map(({ properties }) => properties.get(name)!)),
    ]),
  );
}
