import { toIsoString } from '../../core/dates/iso-texts';

/** A value as the rows of a report hold it; nothing for what can't stand in a row. */
export function toReportValue(value: unknown): string | undefined {
  if (value === null || value === undefined) return '';
  switch (typeof value) {
    case 'string':
      return value;
    case 'boolean':
      return value ? '1' : '0';
    case 'number':
      return String(value);
  }
  if (value instanceof Date) return toIsoString(value);
  return Array.isArray(value) ? value.map((item) => item ?? '').join(',') : undefined;
}
