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

/**
 * What was calculated with decimals carries a rest of how the computer holds them: 0.1 + 0.2 is 0.3 and no
 * 0.30000000000000004, and 1.5 * 1.15 would miss its half cent.
 */
export function withoutBinaryRest(value: number): number {
  return Number.isInteger(value) ? value : Number(value.toPrecision(15));
}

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
