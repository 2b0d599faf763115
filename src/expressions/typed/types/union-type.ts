/*
 * Joins types into the smallest union that says the same. `create` flattens nested unions, merges
 * whatever covers or matches something else, and returns a plain type when fewer than two members
 * are left. Property access and filtering ask each member and join the answers through `create`
 * again, so callers must expect a result that is no union.
 */
import { quoteText } from '../inspection/quote-text';
import { ErrorValue, isErrorValue, isNotErrorValue } from '../source/error-value';
import { basicTypes } from './basic-types';
import type { ExpressionType } from './expression-type';
import { FalseType, TrueType } from './narrowing-types';
import { missingProperty } from './object-shape-type';
import { type DescriptionRecord, type DetailLevel, TypeBase } from './type-base';

/** A value of one type or another. Made only by `create`, which keeps no member that another one covers. */
export class UnionType extends TypeBase {
  readonly kind = 'union';
  override readonly hasNarrowings: boolean;

  private constructor(readonly members: readonly ExpressionType[]) {
    super();
    this.hasNarrowings = members.some((member) => member.hasNarrowings);
  }

  static create(types: readonly ExpressionType[]): ExpressionType {
    // One level of flattening is enough, because members of a union have been flattened by
    // `create` themselves.
    const left = new Set(types.flatMap((type) => (type.kind === 'union' ? type.members : [type])));
    const kept: ExpressionType[] = [];
    // `mergeWithOthers` deletes from this set during the loop. A `Set` skips entries deleted
    // before their turn, so a type that was merged into an earlier one isn't visited again.
    for (const type of left) {
      const merged = mergeWithOthers(type, left);
      if (merged.kind !== 'never') kept.push(merged);
    }
    // `never` has no values and adds nothing, so it isn't kept; with nothing kept, it is the
    // result.
    if (kept.length < 2) return kept[0] ?? basicTypes.never;
    const isNull = ({ kind }: ExpressionType) => kind === 'null';
    return new UnionType([...kept.filter((type) => !isNull(type)), ...kept.filter(isNull)]);
  }

  override getPropertyType(name: string): ExpressionType | ErrorValue {
    const types = this.members.map((member) => member.getPropertyType(name));
    if (types.every(isNotErrorValue)) return UnionType.create(types as ExpressionType[]);
    // Missing from every member is a plain missing property; missing from some gets the softer
    // message below, since the access might work.
    if (types.every(isErrorValue)) return missingProperty(name, this, this.propertyNames());
    return new ErrorValue(() => `There may be no property ${quoteText(name)} on type ${this}.`);
  }

  override filterNarrowings(predicate: (name: string, type: ExpressionType) => boolean): ExpressionType {
    if (!this.hasNarrowings) return this;
    // Members may change here, so `create` has to make sure again that none covers another.
    return UnionType.create(this.members.map((member) => member.filterNarrowings(predicate)));
  }

  override getDescriptionRecord(detailLevel: DetailLevel): DescriptionRecord {
    const members = this.members.map((type) =>
      type.getDescription({ detailLevel, delimitation: 'autoParens' }),
    );
    return { rawDescription: members.join(' or '), atomic: false };
  }

  /** None where some member is no record: no property could be meant then. */
  private propertyNames(): Set<string> {
    const records = this.members.filter((member) => member.kind === 'object');
    if (records.length < this.members.length) return new Set();
    return new Set(records.flatMap(({ properties }) => [...properties.keys()]));
  }
}

/** Takes out of the set whatever makes one type with the first, until nothing more does. */
function mergeWithOthers(first: ExpressionType, types: Set<ExpressionType>): ExpressionType {
  types.delete(first);
  let result = first;
  let mergedAny: boolean;
  // A result that grew wider may cover a type passed over before. From `{ a, b }`, the type `{ b,
  // c }` is first left alone, then `{ b }` takes over, and only the second round finds that `{ b,
  // c }` fits it.
  do {
    mergedAny = false;
    for (const type of types) {
      const merged = merge(result, type);
      if (!merged) continue;
      result = merged;
      types.delete(type);
      mergedAny = true;
    }
  } while (mergedAny);
  return result;
}

/**
 * The order of the tests matters. `any` fits `number` as well as the reverse, so `is` alone would
 * let the result depend on the order of members. Two `true` types also fit each other whatever
 * they narrow, so `is` would keep the knowledge of one case for both.
 */
function merge(a: ExpressionType, b: ExpressionType): ExpressionType | undefined {
  if (a.kind === 'any' || b.kind === 'any') return basicTypes.any;
  // Only what is known either way is known of both.
  if (a.kind === 'true' && b.kind === 'true') return new TrueType(a.narrowings.typeUnion(b.narrowings));
  if (a.kind === 'false' && b.kind === 'false') return new FalseType(a.narrowings.typeUnion(b.narrowings));
  if (a.is(b)) return b;
  return b.is(a) ? a : undefined;
}
