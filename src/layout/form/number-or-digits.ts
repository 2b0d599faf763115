/**
 * What a field for a number holds of a text and the number in it: digits that the number would not give back stay the
 * text that they are, such as those of a postcode or a SIM card.
 */
export function numberOrDigits(text: string, number: number | null): number | string | null {
  const digits = text.trim();
  return number !== null && /^[+-]?\d+$/.test(digits) && String(number) !== digits ? digits : number;
}
