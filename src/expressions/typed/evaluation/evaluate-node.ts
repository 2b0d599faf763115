/*
 * Gives the value of an expression tree by first turning it into nested closures and then running
 * those. Each closure takes the surroundings of the run and the type expected of its value, so one
 * prepared tree serves for different values and functions. Literals, names and lists are handled
 * here; calls and all sugar go to prepareCall, except for a property that can be read directly.
 * Failures travel as exceptions, and an include adds its own place on the way out.
 */
import { memoizeByIdentity } from '../../../core/utility/functions/memoize-by-identity';
import { isPlainObject } from '../../../core/utility/values/type-tests';
import { toCall } from '../compilation/call-desugaring';
import { quoteText } from '../inspection/quote-text';
import { composeMessage } from '../source/compose-message';
import { ExpressionError } from '../source/expression-error';
import { suggestSimilarNames } from '../source/suggest-similar-names';
import { memoizeWithOptions } from '../support/memoize-with-options';
import type {
  ExpressionNode,
  IdentifierNode,
  IncludeNode,
  PropertyNode,
  SugarNode,
} from '../syntax/expression-node';
import { basicTypes } from '../types/basic-types';
import type { ExpressionType } from '../types/expression-type';
import type { FunctionTable } from '../types/function-table';
import { UnionType } from '../types/union-type';
import type { ValueTable } from '../types/value-table';
import type { ExpressionValue } from '../values/expression-value';
import { checkValue, type Evaluator } from './evaluator';
import type { FunctionImplementations, Values } from './function-implementation';
import { prepareCall } from './prepare-call';
import { readProperty } from './read-property';

/**
 * The value of a node. Throws when there is none, or when it is not of the type expected. The same node with the
 * same inputs, compared by identity, gives the value that it gave before.
 */
export const evaluateNode = memoizeWithOptions(
  (
    node: ExpressionNode,
    valueTable: ValueTable,
    functionTable: FunctionTable,
    values: Values,
    functions: FunctionImplementations,
    expectedType: ExpressionType,
  ): ExpressionValue => evaluatorOf(node)({ valueTable, functionTable, values, functions }, expectedType),
  { maxSize: 100, keyOf: (_node, _valueTable, _functionTable, values) => values },
);

/**
 * Only the root handed to evaluateNode is looked up here; child nodes are prepared directly and
 * live in the closure of their parent. Keeping the root's evaluator also keeps the overload
 * choices that its calls remember from run to run.
 */
const evaluatorOf = memoizeByIdentity(prepare);

function prepare(node: ExpressionNode): Evaluator {
  const evaluate = prepareUnchecked(node);
  return (around, expected) => {
    const value = evaluate(around, expected);
    // A property read that skips the overloads is still held to the expected type by this check.
    // For unknown and any it finds nothing.
    const error = checkValue(expected, value);
    if (error) throw ExpressionError.fromObject(error, node.range);
    return value;
  };
}

function prepareUnchecked(node: ExpressionNode): Evaluator {
  switch (node.kind) {
    case 'primitive':
      return () => node.value;
    case 'identifier':
      // The test is has and not a comparison with undefined, since a name may be bound to
      // undefined.
      return ({ values }) => (values.has(node.name) ? values.get(node.name) : failForMissing(node, values));
    case 'list': {
      const items = node.items.map(prepare);
      return (around, expected) => {
        const itemType = itemTypeOf(expected);
        return items.map((evaluate) => evaluate(around, itemType));
      };
    }
    case 'include':
      return prepareInclude(node);
    case 'property':
      return prepareProperty(node);
    case 'call':
      return prepareCall(node, node.args.map(prepare));
    default:
      return prepareForm(node);
  }
}

function prepareForm(node: SugarNode): Evaluator {
  const call = toCall(node);
  return prepareCall(call, call.args.map(prepare));
}

/**
 * What an object holds is read at once: to choose an overload, all that the object holds would be looked at, and
 * most expressions begin at the largest of them. Whatever is not that simple is a call like any other.
 */
function prepareProperty(node: PropertyNode): Evaluator {
  const { propertyName } = node;
  const call = toCall(node);
  const args = call.args.map(prepare);
  const [evaluateObject] = args;
  const evaluateCall = prepareCall(call, args);
  return (around, expected) => {
    // The shortcut holds only while the host uses readProperty itself; another implementation has
    // to be called. An object that lacks the property goes on to the call too, where the overloads
    // decide.
    if (around.functions.get('property access') === readProperty) {
      const object = evaluateObject(around, basicTypes.unknown);
      if (isPlainObject(object) && Object.hasOwn(object, propertyName))
        return readProperty(object, propertyName);
    }
    return evaluateCall(around, expected);
  };
}

function prepareInclude({ definition, range }: IncludeNode): Evaluator {
  const evaluate = prepare(definition);
  return (around, expected) => {
    try {
      return evaluate(around, expected);
    } catch (failure) {
      // The failure gets the range of the definition and then that of the include, so nested
      // includes each add their place as it passes outward.
      throw ExpressionError.fromObject(failure, definition.range).includedAt(range);
    }
  };
}

function failForMissing({ name, range }: IdentifierNode, values: Values): never {
  throw new ExpressionError(() => ({
    message: composeMessage([`Unknown value ${quoteText(name)}.`, suggestSimilarNames(name, values.keys())]),
    rangeStack: [range],
  }));
}

/**
 * A union asks each member for its item type, and a member that is no list contributes unknown: a
 * list of numbers or a text gives the union of number and unknown.
 */
function itemTypeOf(type: ExpressionType): ExpressionType {
  if (type.kind === 'list') return type.itemType;
  return type.kind === 'union' ? UnionType.create(type.members.map(itemTypeOf)) : basicTypes.unknown;
}
