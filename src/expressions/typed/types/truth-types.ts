import { FalseType, TrueType } from './narrowing-types';
import { UnionType } from './union-type';
import { ValueTable } from './value-table';

const nothing = new ValueTable();
const plainTrue = new TrueType(nothing);
const plainFalse = new FalseType(nothing);

/** The truth values when they tell nothing of other values. */
export const truthTypes = {
  true: plainTrue,
  false: plainFalse,
  boolean: UnionType.create([plainTrue, plainFalse]),
} as const;
