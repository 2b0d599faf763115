/*
 * Computes the type of the values that belong to two types at once. Special types are settled
 * first, then unions are spread over their members, and objects, lists and truth values are
 * combined part by part.
 */
import { basicTypes } from './basic-types';
import type { ExpressionType } from './expression-type';
import { ListType } from './list-type';
import { FalseType, TrueType } from './narrowing-types';
import { ObjectShapeType } from './object-shape-type';
import { UnionType } from './union-type';

/** The values that are of both types. */
export function intersect(a: ExpressionType, b: ExpressionType): ExpressionType {
  if (a === b) return a;
  // The order decides mixed pairs: "never" with "any" gives "never", and "any" with "unknown"
  // gives "any".
  if (a.kind === 'never' || b.kind === 'never') return basicTypes.never;
  if (a.kind === 'any' || b.kind === 'any') return basicTypes.any;
  if (a.kind === 'unknown') return b;
  if (b.kind === 'unknown') return a;
  if (a.kind === 'union') return UnionType.create(a.members.map((member) => intersect(member, b)));
  if (b.kind === 'union') return UnionType.create(b.members.map((member) => intersect(a, member)));
  if (a.kind === 'object' && b.kind === 'object') return intersectRecords(a, b);
  // Lists of texts and of numbers meet in a list of "never", not in "never" itself, because the
  // empty list is in both.
  if (a.kind === 'list' && b.kind === 'list') return new ListType(intersect(a.itemType, b.itemType));
  if (a.kind === 'true' && b.kind === 'true')
    return new TrueType(a.narrowings.typeIntersection(b.narrowings));
  if (a.kind === 'false' && b.kind === 'false')
    return new FalseType(a.narrowings.typeIntersection(b.narrowings));
  return a.kind === b.kind ? a : basicTypes.never;
}

function intersectRecords(a: ObjectShapeType, b: ObjectShapeType): ObjectShapeType {
  const names = new Set([...a.properties.keys(), ...b.properties.keys()]);
  return new ObjectShapeType(
    Array.from(names, (name) => {
      const { unknown } = basicTypes;
      // A property that one side lacks counts as unknown there, so the other side's type stays: {
      // a: string } and { b: number } give { a: string, b: number }.
      return [name, intersect(a.properties.get(name) ?? unknown, b.properties.get(name) ?? unknown)];
    }),
  );
}
