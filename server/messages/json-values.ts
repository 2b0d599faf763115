/*
 * Parses JSON text and tests the shape of untyped values; a failed parse throws a FormatError,
 * while the tests just answer true or false.
 */
import { FormatError } from './format-error';

export function parseJson(body: string, place: string): unknown {
  try {
    return JSON.parse(body);
  } catch (error) {
    throw new FormatError(place, `is no JSON: ${(error as Error).message}`);
  }
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/**
 * The pattern fixes the layout and demands an offset; Date.parse then weeds out impossible values
 * such as month 13.
 */
export function isDateTimeText(value: unknown): boolean {
  return (
    typeof value === 'string' &&
    /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?(Z|[+-]\d\d:\d\d)$/.test(value) &&
    !Number.isNaN(Date.parse(value))
  );
}
