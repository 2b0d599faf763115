import { parseDecimal } from '../utility/values/numbers';
import { formatNumber, groupSignOf } from './locale-texts';

const inOnePiece = /^[+-]?\d*[.,]?\d+$/;
const inThousands = /^[+-]?[1-9]\d{0,2}([.,\s])\d{3}(?:\1\d{3})*(?:(?!\1)[.,]\d+)?$/;

/**
 * The amount that a text says, null for none. A sign before the last three digits can part thousands or decimals: it
 * parts thousands where the language writes them so, and anywhere else nobody can tell.
 */
export function readMoney(typed: string, locale: string): number | null {
  const text = typed.trim();
  const isPlain = inOnePiece.test(text);
  const groupSign = inThousands.exec(text)?.[1];
  if (!groupSign) return isPlain ? parseDecimal(text) : null;
  const isClear = !isPlain || groupSign === groupSignOf(locale);
  return isClear ? parseDecimal(text.replaceAll(groupSign, '')) : null;
}

/** The same where any number of decimals makes sense: what the language doesn't part thousands with begins them. */
export function readMeasure(typed: string, locale: string): number | null {
  return readMoney(typed, locale) ?? (inOnePiece.test(typed.trim()) ? parseDecimal(typed) : null);
}

/** The amount as it can be typed and read again. */
export function writeMoney(amount: number, locale: string): string {
  return formatNumber(amount, locale, { useGrouping: false, maximumFractionDigits: 10 });
}
