import type { AnyType, NeverType, NullType, NumberType, StringType, UnknownType } from './basic-types';
import type { ListType } from './list-type';
import type { FalseType, TrueType } from './narrowing-types';
import type { ObjectShapeType } from './object-shape-type';
import type { UnionType } from './union-type';

/** What is known of a value before it is there. Types never change; every operation gives a new one. */
export type ExpressionType =
  | StringType
  | NumberType
  | NullType
  /** Not verified: fits every type, and every type fits it. */
  | AnyType
  /** Every value: all types fit it, and it fits hardly any. */
  | UnknownType
  /** No value at all: what cannot be, and the items of an empty list. */
  | NeverType
  | TrueType
  | FalseType
  | ObjectShapeType
  | ListType
  | UnionType;
