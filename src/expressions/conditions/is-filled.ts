/** An empty list and an unticked box hold as little as an empty text. */
export function isFilled(value: unknown): boolean {
  const isEmpty = value === null || value === undefined || value === '' || value === false;
  return !isEmpty && !(Array.isArray(value) && value.length === 0);
}
