import { formatNumber, groupSignOf } from './locale-texts';

const inOnePiece = /^[+-]?\d*[.,]?\d+$/;
const inThousands = /^[+-]?[1-9]\d{0,2}([.,\s])\d{3}(?:\1\d{3})*(?:(?!\1)[.,]\d+)?$/;
const currency = /^(?:\p{Sc}|EUR)\s*|\s*(?:\p{Sc}|EUR)$/giu;
/** "12,-" and "12." end as "12" does. */
const noDecimals = /(\d)[.,][-–—]*$/;

/**
 * The numbers that a text can mean: none for other texts, and two where nobody can tell. A sign before the last three
 * digits parts thousands where the language writes them so; anywhere else it can as well begin the decimals, which is then
 * the first of the two.
 */
export function numbersIn(typed: string, locale: string): readonly number[] {
  // Some languages write a minus of their own.
  const text = typed.trim().replace(currency, '').replace(noDecimals, '$1').replace('−', '-');
  const isPlain = inOnePiece.test(text);
  const groupSign = inThousands.exec(text)?.[1];
  if (!groupSign) return isPlain ? [toNumber(text)] : [];
  const whole = toNumber(text.replaceAll(groupSign, ''));
  return isPlain && groupSign !== groupSignOf(locale) ? [toNumber(text), whole] : [whole];
}

/** The number that stands there; null for none, and where nobody can tell which. */
export function readTypedNumber(typed: string, locale: string): number | null {
  const numbers = numbersIn(typed, locale);
  return numbers.length === 1 ? numbers[0] : null;
}

/** The number as it can be typed and read again: 1.234 with a fourth decimal, as it could be a thousand otherwise. */
export function writeNumber(number: number, locale: string): string {
  const text = formatNumber(number, locale, { useGrouping: false, maximumFractionDigits: 10 });
  return numbersIn(text, locale).length > 1 ? `${text}0` : text;
}

/** How to write what can't be read: each number that it can mean, or any. */
export function clearNumbersFor(typed: string, locale: string): string {
  const numbers = numbersIn(typed, locale);
  return (numbers.length ? numbers : [1200, 2.5]).map((number) => writeNumber(number, locale)).join(' / ');
}

function toNumber(text: string): number {
  return Number(text.replace(',', '.'));
}
