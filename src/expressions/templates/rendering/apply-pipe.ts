/*
 * Applies one pipe of a template to a value and returns the result, which may be a text, a number
 * or a list. `applyPipe` picks the function by the pipe's name and hands it the arguments. The
 * functions check for themselves whether they can use the value, so what comes out of one pipe can
 * go into the next.
 */
import { formatNumber } from '../../../core/format/locale-texts';
import { metersToKilometers, metersToMiles } from '../../../core/utility/values/distances';
import { add, roundTo } from '../../../core/utility/values/numbers';
import { isPlainObject } from '../../../core/utility/values/type-tests';
import { ownMember } from '../../conditions/own-member';
import { readNumber } from '../../conditions/read-number';
import type { PipeNode } from '../template-node';
import { filterByCondition } from './filter-by-condition';
import { textOfValue } from './text-of-value';

/** A value that a pipe can do nothing with passes through unchanged, unless the pipe says otherwise. */
export function applyPipe(value: unknown, pipe: PipeNode): unknown {
  // These two come first because their arguments needn't be texts: one takes a condition, the
  // other also accepts numbers.
  if (pipe.func === 'filterByCondition') return filterByCondition(value, pipe.args[0]);
  if (pipe.func === 'pluck') return pluck(value, ...pipe.args);
  // An argument that isn't a text becomes undefined, which lets the default of the parameter
  // apply.
  const [first, second] = pipe.args.map((argument) => (typeof argument === 'string' ? argument : undefined));
  switch (pipe.func) {
    case 'length':
      return length(value);
    case 'sum':
      return sum(value);
    case 'replaceAll':
      return replaceAll(value, first, second);
    case 'formatCurrency':
      return formatCurrency(value, first, second);
    case 'formatDuration':
      return formatDuration(value, first);
    case 'formatDistance':
      return formatDistance(value, first, second);
  }
}

function length(value: unknown): number {
  // A record counts its own keys; numbers, truth values and null have length 0.
  if (typeof value === 'string' || Array.isArray(value)) return value.length;
  return isPlainObject(value) ? Object.keys(value).length : 0;
}

function sum(value: unknown): unknown {
  // Starting from 0 makes the sum of an empty list 0.
  return Array.isArray(value) ? value.reduce<number>((total, item) => add(total, summand(item)), 0) : value;
}

/** Neither dates nor truth values count. */
function summand(item: unknown): number {
  // What can't be read as a number counts as 0, since a single NaN would spoil the whole sum: [3,
  // true, null] gives 3.
  return typeof item === 'number' || typeof item === 'string' ? readNumber(item) || 0 : 0;
}

/** A null found at the end of the path stays; where the path breaks off stands the fallback. */
function pluck(value: unknown, path: string | number = '', fallback: string | number = ''): unknown {
  if (!Array.isArray(value)) return value;
  const names = typeof path === 'string' ? path.split('.') : [''];
  return value.map((item) => {
    // Goes one name deeper with each step: "Task.Name" takes the item's Task, then the Name of
    // that.
    const found = names.reduce<unknown>(ownMember, item);
    return found === undefined ? fallback : found;
  });
}

function replaceAll(value: unknown, search = '', replacement = ''): unknown {
  // Splitting and joining takes the search text literally, so a dot is just a dot: "a.b.c" with
  // "." and "-" becomes "a-b-c".
  return typeof value === 'string' ? value.split(search).join(replacement) : value;
}

function formatCurrency(value: unknown, locale = 'de', currency = 'EUR'): unknown {
  const amount = readNumber(value);
  return Number.isNaN(amount)
    ? value
    : formatNumber(roundTo(amount), locale, { style: 'currency', currency });
}

const unitMilliseconds = new Map([
  ['seconds', 1000],
  ['minutes', 60_000],
  ['hours', 3_600_000],
]);
const dayMilliseconds = 86_400_000;

/** A time of day, HH:mm:ss: it begins anew every 24 hours and counts back from midnight below zero. */
function formatDuration(value: unknown, unit = 'seconds'): string {
  // An unknown unit counts as seconds. 90 minutes are 5,400,000 ms and give 01:30:00.
  const duration = readNumber(value) * (unitMilliseconds.get(unit) ?? 1000);
  if (!Number.isFinite(duration)) return textOfValue(value);
  // The remainder keeps its sign: 25 hours give 01:00:00, and -1 second falls just before
  // midnight, 23:59:59. ISO texts are in UTC, so the device's time zone doesn't shift the result;
  // fractions of a second are cut off.
  return new Date(duration % dayMilliseconds).toISOString().slice('1970-01-01T'.length, -'.000Z'.length);
}

function formatDistance(value: unknown, unit = 'km', precision = '2'): unknown {
  const meters = readNumber(value);
  // With any other unit the meters come back as they were, neither converted nor rounded.
  if (Number.isNaN(meters) || (unit !== 'km' && unit !== 'mi')) return value;
  const distance = unit === 'km' ? metersToKilometers(meters) : metersToMiles(meters);
  // A precision that can't be read means two decimals. The result is a bare number, without its
  // unit.
  const decimals = readNumber(precision);
  return roundTo(distance, Number.isNaN(decimals) ? 2 : decimals);
}
