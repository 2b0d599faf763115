import { isValidDate } from '../../dates/date-tests';
import { isDefined, isFunction, isPlainObject, isString } from '../values/type-tests';

type Reviver = (key: string, value: unknown) => unknown;

/** A date-time with an offset, or with a fraction of seconds; "2024-03-05T13:07:09Z" stays a text. */
const dateTimePattern = /\d{4}-\d{2}-\d{2}T\d{2}:\d{2}:\d{2}(?:[+-]\d{2}:\d{2}|\.\d+(?:[+-]\d{2}:\d{2}|Z))/;

/** A text stays as it is, nothing is the empty text, anything else its JSON. */
export function stringifyValue(value: unknown): string {
  if (isString(value)) return value;
  return isDefined(value) && !isFunction(value) ? (JSON.stringify(value) ?? '') : '';
}

/** Null for what is no JSON; a record that is parsed already passes through. */
export function parseJson<T = unknown>(value: unknown, reviver?: Reviver): T | null {
  if (isPlainObject(value)) return value as T;
  if (!isString(value) || !value) return null;
  try {
    return JSON.parse(value, reviver) as T;
  } catch {
    return null;
  }
}

export function parseJsonWithDates<T = unknown>(value: unknown): T | null {
  return parseJson<T>(value, reviveDate);
}

function reviveDate(_key: string, value: unknown): unknown {
  if (!isString(value) || !dateTimePattern.test(value)) return value;
  const date = new Date(value);
  return isValidDate(date) ? date : value;
}
