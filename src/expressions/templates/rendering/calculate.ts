import { add } from '../../../core/utility/values/numbers';
import type { Identifiers } from '../../conditions/condition-context';
import { getIdentifierKey } from '../../conditions/identifier-key';
import { readNumber } from '../../conditions/read-number';
import type { ArithmeticNode, ArithmeticOperand } from '../template-node';
import { textOfValue } from './text-of-value';

/** Works on raw values: "{{ 2 * Task.Duration }}" counts minutes, however the field is shown elsewhere. */
export function calculate({ op, l, r }: ArithmeticNode, identifiers: Identifiers): unknown {
  const left = operandValue(l, identifiers);
  const right = operandValue(r, identifiers);
  switch (op) {
    case 'ADD':
      return addOrJoin(left, right);
    case 'SUBTRACT':
      return add(readNumber(left), -readNumber(right));
    case 'MULTIPLY':
      return readNumber(left) * readNumber(right);
    case 'DIVIDE':
      return readNumber(left) / readNumber(right);
    case 'DEFAULT':
      return left || right;
  }
}

function operandValue(node: ArithmeticOperand, identifiers: Identifiers): unknown {
  switch (node._type) {
    case 'NUMBER':
      return node.value;
    case 'PROPERTY_VALUE':
      return identifiers.get(getIdentifierKey(node));
    case 'ARITHMETIC':
      return calculate(node, identifiers);
  }
}

/** An empty field comes as the empty text: it adds nothing, and what is added after it still counts as a number. */
function addOrJoin(left: unknown, right: unknown): unknown {
  if (left === '') return right;
  if (right === '') return left;
  return isJoined(left) || isJoined(right)
    ? textOfValue(left) + textOfValue(right)
    : add(readNumber(left), readNumber(right));
}

/** Texts, dates, records and lists are put together as texts by a plus sign. */
function isJoined(value: unknown): boolean {
  return typeof value === 'string' || (typeof value === 'object' && value !== null);
}
