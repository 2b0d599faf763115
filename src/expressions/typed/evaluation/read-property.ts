import type { ExpressionValue } from '../values/expression-value';

/** The library's property access. The type check has seen that the object itself holds the property. */
export function readProperty(object: object, name: string): ExpressionValue {
  return (object as Readonly<Record<string, ExpressionValue>>)[name];
}
