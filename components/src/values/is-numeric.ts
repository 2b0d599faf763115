/** Whether a value can serve as a number: texts are read as numbers, and an empty text reads as 0. */
export function isNumeric(value: unknown): boolean {
  if (value === null || typeof value === 'boolean' || typeof value === 'symbol') return false;
  return Number.isFinite(Number(value));
}
