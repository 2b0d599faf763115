import { normalizeServerTime } from '../../core/dates/server-dates';
import { floatEquals, isNumeric } from '../../core/utility/values/numbers';
import { isString } from '../../core/utility/values/type-tests';

const datePattern = /^\d{4}-\d{2}-\d{2}(T\d{2}:\d{2}(:\d{2}(\.\d+)?)?(Z|[+-]\d{2}:\d{2})?)?$/;
const tolerance = 1e-8;

/** Whether the server's value is the one that was sent, however it writes it. */
export function isConfirmed(serverValue: unknown, localValue: unknown): boolean {
  return (
    serverValue === localValue ||
    isSameFraction(serverValue, localValue) ||
    isSameTime(serverValue, localValue)
  );
}

/** Whole numbers have to be the very same. Of two texts "0010" and "10" are not, nor is an empty text 0. */
function isSameFraction(serverValue: unknown, localValue: unknown): boolean {
  return (
    [serverValue, localValue].some((value) => typeof value === 'number') &&
    [serverValue, localValue].every((value) => isNumeric(value) && value !== '') &&
    !Number.isInteger(localValue) &&
    floatEquals(Number(serverValue), Number(localValue), tolerance)
  );
}

/**
 * Times go out in local time and whole seconds and may come back in any zone; a time of day comes back on
 * another day.
 */
function isSameTime(serverValue: unknown, localValue: unknown): boolean {
  return isTime(serverValue) && isTime(localValue) && wholeSeconds(serverValue) === wholeSeconds(localValue);
}

function isTime(value: unknown): boolean {
  return value instanceof Date || (isString(value) && datePattern.test(value));
}

function wholeSeconds(value: unknown): number {
  return Math.floor(normalizeServerTime(value).getTime() / 1000);
}
