import { convertValue } from '../../../core/conversion/convert-value';
import { formatWithLocale } from '../../../core/dates/date-texts';
import { addTimeOfDay, timeStringToDateOn } from '../../../core/dates/times-of-day';
import { DataType } from '../../../core/entities/data-type';
import { isSetDate } from '../../model/field-values';

/** What stands in a field, and what its record would hold of it. */
export interface TypedValue {
  readonly text: string;
  readonly value: unknown;
  /** The text is no value of the field's type; the record must not get it. */
  readonly isUnreadable?: boolean;
}

const wholeNumber = /^[+-]?\d+$/;
const decimalNumber = /^[+-]?\d*[.,]?\d+$/;

const numberShapes: Readonly<Partial<Record<DataType, RegExp>>> = {
  [DataType.TInt]: wholeNumber,
  [DataType.TDistance]: wholeNumber,
  [DataType.TDuration]: wholeNumber,
  [DataType.TFloat]: decimalNumber,
  [DataType.TCurrency]: decimalNumber,
};

export function isWholeNumber(type: DataType): boolean {
  return numberShapes[type] === wholeNumber;
}

/** Times of day without a date are kept on this day. */
const timeDay = new Date(1970, 0, 1);

/**
 * Reads what was typed as the field's type wants it.
 * @param stored what the record holds: a new time stays on its day, a new day keeps its time
 */
export function readTypedValue(text: string, type: DataType, stored: unknown): TypedValue {
  const trimmed = text.trim();
  const shape = numberShapes[type];
  if (shape) {
    const isUnreadable = trimmed !== '' && !shape.test(trimmed);
    return { text, value: isUnreadable ? null : convertValue(trimmed, type), isUnreadable };
  }
  const previous = isSetDate(stored) ? stored : null;
  switch (type) {
    case DataType.TDate:
      return { text, value: trimmed ? convertValue(trimmed, type) : null };
    case DataType.TDateTime: {
      const day = trimmed ? (convertValue(trimmed, DataType.TDate) as Date | null) : null;
      return { text, value: day && previous ? addTimeOfDay(day, previous) : day };
    }
    case DataType.TTime:
      return { text, value: timeStringToDateOn(trimmed, previous ?? timeDay) };
    default:
      return { text, value: text };
  }
}

/** A stored value as it would be typed: a number without its unit, a date as date fields take it. */
export function textToEdit(stored: unknown, type: DataType): string {
  if (!(stored instanceof Date)) return String(stored ?? '');
  if (!isSetDate(stored)) return '';
  return formatWithLocale(stored, type === DataType.TTime ? 'HH:mm' : 'yyyy-MM-dd');
}
