import { readTypedNumber } from '../../../../src/core/format/typed-number';
import { add } from '../../../../src/core/utility/values/numbers';

export interface AmountLimits {
  min: number;
  max: number;
}

/** The number that a text begins with: "2,5" and "2.5 kg" are 2.5 where decimals are allowed, else nothing. */
export function parseAmount(text: string, allowsDecimals: boolean, locale: string): number | undefined {
  const [beginning] = /^[\d.,\s]*/.exec(text)!;
  const amount = readTypedNumber(beginning, locale, allowsDecimals ? undefined : 0);
  return amount === null || (!allowsDecimals && !Number.isInteger(amount)) ? undefined : amount;
}

export const clampAmount = (amount: number, { min, max }: AmountLimits) =>
  Math.max(min, Math.min(max, amount));

/** Where a step leads to: up for a positive one, down for a negative one, and never past the limits. */
export function steppedAmount(amount: number, step: number, limits: AmountLimits): number {
  return clampAmount(add(amount, step), limits);
}

/** Of an amount in the small form with the maximum below it: the longer, the smaller. */
export function smallAmountSize(amount: number): string {
  const { length } = String(amount);
  if (length > 5) return '0.75rem';
  return length > 3 ? '0.8125rem' : '0.875rem';
}
