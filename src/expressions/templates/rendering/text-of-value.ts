/** A value as a template prints it. */
export function textOfValue(value: unknown): string {
  if (typeof value === 'string') return value;
  if (value == null) return '';
  if (Array.isArray(value)) return value.map(textOfValue).join(',');
  if (typeof value !== 'object') return String(value);
  return value instanceof Date ? value.toString() : '[object Object]';
}
