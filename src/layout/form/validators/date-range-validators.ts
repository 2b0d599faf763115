import type { ValidatorFn } from '@angular/forms';
import { isDateString, isDateTimeMinuteString, isTimeString } from '../../../core/dates/date-tests';
import { type Bound, isEvaluator, type ReadForm, resolveTextBound } from './bounds';

/**
 * Texts of these forms stand in the order of time, so they are compared as texts. A day stays the same day in every
 * time zone that way. What isn't of the form passes.
 */
interface TextRange {
  readonly readForm: ReadForm;
  readonly min: Bound;
  readonly max: Bound;
  readonly isOfForm: (value: unknown) => value is string;
  readonly minError: string;
  readonly maxError: string;
  /** The part of the value that is checked. */
  readonly partOf?: (value: unknown) => unknown;
  /** A range that ends before it begins counts only for what a form reckons. */
  readonly countsWhenReversed?: boolean;
}

export function dateRangeValidator(
  min: Bound,
  max: Bound,
  readForm: ReadForm,
  partOf?: TextRange['partOf'],
): ValidatorFn {
  return textRangeValidator({
    readForm,
    min,
    max,
    partOf,
    isOfForm: isDateString,
    minError: 'minDate',
    maxError: 'maxDate',
  });
}

/** A night shift from 22:00 to 06:00 is no range of times of one day: as plain texts it limits nothing. */
export function timeRangeValidator(
  min: Bound,
  max: Bound,
  readForm: ReadForm,
  partOf?: TextRange['partOf'],
): ValidatorFn {
  return textRangeValidator({
    readForm,
    min,
    max,
    partOf,
    isOfForm: isTimeString,
    minError: 'minTime',
    maxError: 'maxTime',
    countsWhenReversed: isEvaluator(min) || isEvaluator(max),
  });
}

export function dateTimeRangeValidator(min: Bound, max: Bound, readForm: ReadForm): ValidatorFn {
  return textRangeValidator({
    readForm,
    min,
    max,
    isOfForm: isDateTimeMinuteString,
    minError: 'minDateTime',
    maxError: 'maxDateTime',
  });
}

export function datePartOf(value: unknown): unknown {
  return isDateTimeMinuteString(value) ? value.slice(0, 10) : null;
}

export function timePartOf(value: unknown): unknown {
  return isDateTimeMinuteString(value) ? value.slice(11) : null;
}

function textRangeValidator(range: TextRange): ValidatorFn {
  const { readForm, isOfForm, partOf = (value) => value, minError, maxError, countsWhenReversed } = range;
  return (control) => {
    const value = partOf(control.value);
    if (!isOfForm(value)) return null;
    const [min, max] = [range.min, range.max]
      .map((bound) => resolveTextBound(bound, control.value, readForm))
      .map((bound) => (isOfForm(bound) ? bound : null));
    if (min && max && max < min && !countsWhenReversed) return null;
    const errors = {
      ...(min && value < min && { [minError]: min }),
      ...(max && value > max && { [maxError]: max }),
    };
    return Object.keys(errors).length ? errors : null;
  };
}
