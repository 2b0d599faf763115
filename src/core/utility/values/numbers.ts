import { isDefined, isString } from './type-tests';

/** Numeric texts count, and so does the empty text. */
export function isNumeric(value: unknown): boolean {
  return value !== null && typeof value !== 'boolean' && Number.isFinite(Number(value));
}

/** The whole number a value's text begins with: "12abc" gives 12. */
export function parseIntOrNull(value: unknown): number | null {
  return isDefined(value) ? finiteOrNull(Number.parseInt(String(value), 10)) : null;
}

/** A comma counts as the decimal point; a text with two of them is no number. */
export function parseDecimal(value: unknown): number | null {
  if (!isDefined(value)) return null;
  const text = isString(value) ? value.replaceAll(',', '.') : String(value);
  return text.split('.').length > 2 ? null : finiteOrNull(Number.parseFloat(text));
}

/** Halves go up, also those that a product with a power of ten would miss (1.005 gives 1.01). */
export function roundTo(value: number, decimals = 2): number {
  return shiftPoint(Math.round(shiftPoint(withoutBinaryRest(value), decimals)), -decimals);
}

/** The sum as people reckon it, and with a negative number the difference: 10.005 and -10 are 0.005. */
export function add(a: number, b: number): number {
  return withoutBinaryRest(a + b, Math.max(Math.abs(a), Math.abs(b)));
}

/**
 * What was calculated with decimals carries a rest of how the computer holds them: 10.005 - 10 is 0.005 and no
 * 0.00500000000000078, and 1.5 * 1.15 would miss its half cent.
 *
 * @param greatest the greatest of the numbers that it was made of: it can't be finer than that one
 */
export function withoutBinaryRest(value: number, greatest = Math.abs(value)): number {
  if (Number.isInteger(value) || !Number.isFinite(value)) return value;
  const decimals = Math.max(exactDigits - 1 - Math.floor(Math.log10(greatest)), 0);
  const power = exactPowers[decimals];
  const rounded = power
    ? Math.round(value * power) / power
    : shiftPoint(Math.round(shiftPoint(value, decimals)), -decimals);
  // What rounds up to nothing is -0, and would be written so.
  return rounded + 0;
}

/** As many as every number keeps. */
const exactDigits = 15;
/** The computer holds these powers of ten without any rest, which is quicker than to go by the digits. */
const exactPowers = Array.from({ length: 23 }, (_, exponent) => Number(`1e${exponent}`));

export function floatEquals(a: number, b: number, epsilon = Number.EPSILON): boolean {
  const difference = Math.abs(a - b);
  return difference < epsilon || difference <= epsilon * Math.min(Math.abs(a), Math.abs(b));
}

function finiteOrNull(value: number): number | null {
  return Number.isFinite(value) ? value : null;
}

function shiftPoint(value: number, places: number): number {
  const [digits, exponent] = splitExponent(value);
  return Number(`${digits}e${exponent + places}`);
}

/** Very small and very large numbers are written with an exponent: 1e-7. */
function splitExponent(value: number): [string, number] {
  const [digits, exponent = '0'] = String(value).split('e');
  return [digits, Number(exponent)];
}
