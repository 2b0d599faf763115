/*
 * Defines the types that have no parts, told apart by their literal kind, and shares one instance
 * of each, which lets comparisons by identity succeed early.
 */
import { TypeBase } from './type-base';

export class StringType extends TypeBase {
  readonly kind = 'string';
}

export class NumberType extends TypeBase {
  readonly kind = 'number';
}

export class NullType extends TypeBase {
  readonly kind = 'null';
}

export class AnyType extends TypeBase {
  readonly kind = 'any';

  /**
   * Whatever is read from an unverified value is unverified too, for any name.
   */
  override getPropertyType(): this {
    return this;
  }
}

export class UnknownType extends TypeBase {
  readonly kind = 'unknown';
}

export class NeverType extends TypeBase {
  readonly kind = 'never';
}

/** One of each is enough. */
export const basicTypes = {
  string: new StringType(),
  number: new NumberType(),
  null: new NullType(),
  any: new AnyType(),
  unknown: new UnknownType(),
  never: new NeverType(),
} as const;
