/** True for errors and for the server's answers that say what went wrong. */
export function hasMessage(value: unknown): value is { readonly message: unknown } {
  return !Array.isArray(value) && typeof value === 'object' && value !== null && 'message' in value;
}
