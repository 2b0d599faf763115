import { parseDecimal } from '../../core/utility/values/numbers';

/** So many digits every number keeps. */
const safeDigits = 15;

/**
 * The number that a text begins with. One of more digits than a number can hold, as on a SIM card, stays the text that it
 * is: rounded it would be the number of another one.
 */
export function readDecimal(text: string): number | string | null {
  const digits = text.replace(/\D/g, '').replace(/^0+/, '');
  const isExact = digits.length <= safeDigits || !/^\s*[+-]?\d+\s*$/.test(text);
  return isExact ? parseDecimal(text) : text.trim();
}
