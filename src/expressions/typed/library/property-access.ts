/*
 * Types and evaluates the access to a property by name. Checking the name parameter comes first
 * and reports a bad access; the result type then repeats the same lookup for the value.
 */
import { readProperty } from '../evaluation/read-property';
import { ErrorValue } from '../source/error-value';
import { ExpressionError } from '../source/expression-error';
import type { ExpressionNode, TypedNode } from '../syntax/expression-node';
import type { ExpressionType } from '../types/expression-type';
import { TypeConstructors as t } from '../types/type-constructors';
import { libraryFunction } from './library-function';
import { stringArgument } from './result-types';

/**
 * Requires no properties, so comparing with it asks just whether a type is an object.
 */
const anyObject = t.object([]);

/** "object.propertyName" */
export const accessProperty = libraryFunction(
  t.fnSignature(
    'Gives the value of a property of an object.',
    t.fnOverload(
      t.fnParam('object', t.unknown),
      t.fnParam('propertyName', t.string, {
        narrowType: ([object], [, name]) => checkProperty(object, name),
      }),
      t.fnResult(t.unknown, { narrowType: ([object, name]) => propertyType(object, name) }),
    ),
  ),
  readProperty,
);

function checkProperty(object: TypedNode, name: ExpressionNode): ExpressionType | ErrorValue {
  // Has to come before the lookup, so that a value that is no object is reported at its own range
  // and not as an unknown property.
  if (!object.type.is(anyObject)) {
    return new ExpressionError(() => ({
      message: `Cannot access properties on non-object type ${object.type}.`,
      rangeStack: [object.range],
    }));
  }
  const type = propertyType(object, name);
  // A failed lookup is handed back as a value, not thrown. Otherwise the parameter keeps its plain
  // type, as the type of the property belongs to the result.
  return type instanceof ErrorValue ? type : t.string;
}

function propertyType(object: TypedNode, name: ExpressionNode): ExpressionType | ErrorValue {
  return object.type.getPropertyType(stringArgument(name));
}
