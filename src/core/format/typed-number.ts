import { isString } from '../utility/values/type-tests';
import { decimalSignOf, formatNumber, groupSignOf } from './locale-texts';

const inOnePiece = /^[+-]?\d*[.,]?\d+$/;
const inThousands = /^[+-]?[1-9]\d{0,2}([.,\s])\d{3}(?:\1\d{3})*(?:(?!\1)[.,]\d+)?$/;
const currency = /^(?:\p{Sc}|EUR)\s*|\s*(?:\p{Sc}|EUR)$/giu;
/** "12,-" and "12." end as "12" does. */
const noDecimals = /(\d)[.,][-–—]*$/;

/**
 * The numbers that a text can mean: none for other texts, and two where nobody can tell, the likelier one first. The
 * decimal sign of the language always begins decimals. The other one, before exactly three digits, parts thousands or
 * begins decimals as well: some phones have only that one on their keys.
 * @param mostDecimals as many as the number can have: below three, that sign parts thousands
 */
export function numbersIn(typed: string, locale: string, mostDecimals = Infinity): readonly number[] {
  // Some languages write a minus of their own.
  const text = typed.trim().replace(currency, '').replace(noDecimals, '$1').replace('−', '-');
  const isPlain = inOnePiece.test(text);
  const groupSign = inThousands.exec(text)?.[1];
  if (!groupSign || (isPlain && groupSign === decimalSignOf(locale))) return isPlain ? [toNumber(text)] : [];
  const whole = toNumber(text.replaceAll(groupSign, ''));
  if (!isPlain || mostDecimals < 3) return [whole];
  return groupSign === groupSignOf(locale) ? [whole, toNumber(text)] : [toNumber(text), whole];
}

/** The number that stands there; null for none, and where nobody can tell which. */
export function readTypedNumber(typed: string, locale: string, mostDecimals?: number): number | null {
  const numbers = numbersIn(typed, locale, mostDecimals);
  return numbers.length === 1 ? numbers[0] : null;
}

/** What somebody means who can't be asked: the likelier number that a typed text can be, and anything else as it is. */
export function asMeant<Value>(value: Value, locale: string): Value | number {
  return isString(value) ? (numbersIn(value, locale)[0] ?? value) : value;
}

/** The number as it can be typed and read again. */
export function writeNumber(number: number, locale: string): string {
  return formatNumber(number, locale, { useGrouping: false, maximumFractionDigits: 10 });
}

/** How to write what can't be read: each number that it can mean, or any. */
export function clearNumbersFor(typed: string, locale: string): string {
  const numbers = numbersIn(typed, locale);
  const examples = numbers.length
    ? numbers.map((number) => writeWithOtherSign(number, locale))
    : [1200, 2.5].map((number) => writeNumber(number, locale));
  return examples.join(' / ');
}

/** The sign of the language may be missing on the keys: the other one is clear before any but three digits. */
function writeWithOtherSign(number: number, locale: string): string {
  const sign = decimalSignOf(locale);
  const text = writeNumber(number, locale).replace(sign, sign === ',' ? '.' : ',');
  return numbersIn(text, locale).length > 1 ? `${text}0` : text;
}

function toNumber(text: string): number {
  return Number(text.replace(',', '.'));
}
