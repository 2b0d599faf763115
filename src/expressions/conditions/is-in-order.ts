import { isString } from '../../core/utility/values/type-tests';
import { isFilled } from './is-filled';
import { readNumber } from './read-number';

const orders = {
  '<': (left, right) => left < right,
  '<=': (left, right) => left <= right,
  '>': (left, right) => left > right,
  '>=': (left, right) => left >= right,
} satisfies Record<string, <Value extends string | number>(left: Value, right: Value) => boolean>;

export type Order = keyof typeof orders;

export function isOrder(operator: string): operator is Order {
  return Object.hasOwn(orders, operator);
}

/**
 * Numbers stand in the order of their size, whatever kind of field they were typed into, other texts in that of their
 * letters. Undefined for what can't be compared, such as a word with a number.
 */
export function isInOrder(left: unknown, order: Order, right: unknown): boolean | undefined {
  const [leftNumber, rightNumber] = [readAmount(left), readAmount(right)];
  if (!Number.isNaN(leftNumber) && !Number.isNaN(rightNumber)) return orders[order](leftNumber, rightNumber);
  if (isString(left) && isString(right)) return orders[order](left, right);
  return isFilled(left) && isFilled(right) ? undefined : false;
}

/** People write their numbers with a comma too. */
function readAmount(value: unknown): number {
  return readNumber(isString(value) ? value.replace(',', '.') : value);
}
