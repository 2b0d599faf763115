/*
 * Offers the shared basic and truth types in one object, beside functions that build compound
 * types from them. Those functions turn plain entries into the map or table that the type classes
 * take. Unions go through `UnionType.create`, so a call may return a simpler type than its name
 * suggests: `nullable(any)` is just `any`.
 */
import { basicTypes } from './basic-types';
import type { Entries } from './entries';
import { toMap } from './entries';
import type { ExpressionType } from './expression-type';
import { fnOverload, fnParam, fnResult, fnSignature } from './function-signature';
import { intersect } from './intersection';
import { ListType } from './list-type';
import { FalseType, TrueType } from './narrowing-types';
import { ObjectShapeType } from './object-shape-type';
import { truthTypes } from './truth-types';
import { typeOfValue } from './type-of-value';
import { UnionType } from './union-type';
import { ValueTable } from './value-table';

/** All it takes to declare the types of values and functions. */
export const TypeConstructors = {
  ...basicTypes,
  ...truthTypes,
  narrowingTrue: (narrowings: Entries<ExpressionType>) => new TrueType(toTable(narrowings)),
  narrowingFalse: (narrowings: Entries<ExpressionType>) => new FalseType(toTable(narrowings)),
  object: (properties: Entries<ExpressionType>) => new ObjectShapeType(toMap(properties)),
  list: (itemType: ExpressionType) => new ListType(itemType),
  union: (...types: readonly ExpressionType[]) => UnionType.create(types),
  nullable: (type: ExpressionType) => UnionType.create([type, basicTypes.null]),
  // Folding starts at `unknown`, so a call without arguments yields `unknown`, where `reduce`
  // without a start value would throw.
  intersection: (...types: readonly ExpressionType[]) => types.reduce(intersect, basicTypes.unknown),
  fromValue: typeOfValue,
  fnSignature,
  fnOverload,
  fnParam,
  fnResult,
} as const;

function toTable(narrowings: Entries<ExpressionType>): ValueTable {
  // A table has filtered its narrowings already when it was built, so it is taken as it is.
  return narrowings instanceof ValueTable ? narrowings : new ValueTable(narrowings);
}
