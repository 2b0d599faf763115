/** A pattern that the whole value must match; null for none and for one that no browser can read. */
export function readPattern(pattern: string | undefined): RegExp | null {
  if (!pattern) return null;
  try {
    return new RegExp(`^(?:${pattern})$`);
  } catch {
    return null;
  }
}
