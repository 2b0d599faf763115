import type { ExpressionValue } from '../values/expression-value';

/**
 * The library's property access. Where a host's type check lets a property pass that the object itself lacks, it is
 * undefined.
 */
export function readProperty(object: object, name: string): ExpressionValue {
  return Object.hasOwn(object, name)
    ? (object as Readonly<Record<string, ExpressionValue>>)[name]
    : undefined;
}
