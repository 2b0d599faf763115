/*
 * Takes texts of dates and times apart, joins them, and tells the current time. A text is parsed
 * into a Date, written back in one fixed form to the minute, and cut to the part that is wanted.
 * Text that cannot be parsed raises an error that quotes it.
 */
import { toLocalIsoMinutes } from '../../../core/dates/iso-texts';
import { inspectValue } from '../inspection/inspect-value';
import { raiseError } from '../support/assertions';
import { TypeConstructors as t } from '../types/type-constructors';
import { parseDateText, parseDateTimeText, parseTimeText } from '../values/date-time-texts';
import { libraryFunction, type LibraryFunctions } from './library-function';

const { fnSignature, fnOverload, fnParam, fnResult } = t;

/**
 * With two texts, "dateTime" keeps the date of the first and the time of the second:
 * '2024-09-14T10:00' and '2024-01-01T07:43' give '2024-09-14T07:43'. Unlike the other functions,
 * "now" goes by the local clock.
 */
export const dateFunctions: LibraryFunctions = {
  date: libraryFunction(
    fnSignature(
      'Gives the date of a date or of a date with time.',
      fnOverload(fnParam('value', t.string), fnResult(t.string)),
    ),
    dateOf,
  ),
  time: libraryFunction(
    fnSignature(
      'Gives the time of a time or of a date with time.',
      fnOverload(fnParam('value', t.string), fnResult(t.string)),
    ),
    timeOf,
  ),
  dateTime: libraryFunction(
    fnSignature(
      'Puts a date and a time together, or gives a date the time 00:00 where it has none.',
      fnOverload(fnParam('date', t.string), fnParam('time', t.string), fnResult(t.string)),
      fnOverload(fnParam('dateTime', t.string), fnResult(t.string)),
    ),
    (date: string, time?: string) =>
      time === undefined ? writeUtc(readDate(date)) : `${dateOf(date)}T${timeOf(time)}`,
  ),
  now: libraryFunction(fnSignature('Gives the current date and time.', fnOverload(fnResult(t.string))), () =>
    toLocalIsoMinutes(new Date()),
  ),
};

function dateOf(text: string): string {
  return writeUtc(readDate(text)).slice(0, 'yyyy-MM-dd'.length);
}

function timeOf(text: string): string {
  const time = parseDateTimeText(text) ?? parseTimeText(text);
  // Counts from the end, so the last five characters remain: '2024-09-14T07:43' becomes '07:43'.
  if (time) return writeUtc(time).slice(-'HH:mm'.length);
  return raiseError(`Expected date-time or time string, got ${inspectValue(text)}.`);
}

function readDate(text: string): Date {
  // The error comes last because it ends the evaluation; it is reached when neither parser yields
  // a date, as for '2024-02-30'.
  return (
    parseDateTimeText(text) ??
    parseDateText(text) ??
    raiseError(`Expected date-time or date string, got ${inspectValue(text)}.`)
  );
}

/** The texts carry no time zone; they are read and written as if in UTC, where no clock ever changes. */
function writeUtc(date: Date): string {
  return date.toISOString().slice(0, 'yyyy-MM-ddTHH:mm'.length);
}
