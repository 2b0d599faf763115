import { convertValue } from '../../../core/conversion/convert-value';
import { isSetDate } from '../../../core/dates/date-tests';
import { formatWithLocale } from '../../../core/dates/date-texts';
import { toLocalIsoDay } from '../../../core/dates/iso-texts';
import { addTimeOfDay, timeStringToDateOn } from '../../../core/dates/times-of-day';
import { DataType } from '../../../core/entities/data-type';
import { isDefined } from '../../../core/utility/values/type-tests';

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

/** A stored value as its field shows it: dates as date fields take them, everything else as it is. */
export function toFieldValue(stored: unknown, type: DataType): unknown {
  if (!(stored instanceof Date)) return stored ?? '';
  if (!isSetDate(stored)) return '';
  return type === DataType.TTime ? formatWithLocale(stored, 'HH:mm') : toLocalIsoDay(stored);
}

/**
 * What a record would hold of its field's value; undefined for what is no value of the field's type.
 * @param stored what the record holds: a new time stays on its day, a new day keeps its time
 */
export function readFieldValue(value: unknown, type: DataType, stored: unknown): unknown {
  if (!isDefined(value)) return undefined;
  const text = String(value).trim();
  const shape = numberShapes[type];
  if (shape) {
    if (!text) return null;
    return shape.test(text) ? convertValue(text, type) : undefined;
  }
  const previous = isSetDate(stored) ? stored : null;
  switch (type) {
    case DataType.TDate:
      return text ? convertValue(text, type) : null;
    case DataType.TDateTime: {
      const day = text ? (convertValue(text, DataType.TDate) as Date | null) : null;
      return day && previous ? addTimeOfDay(day, previous) : day;
    }
    case DataType.TTime:
      return timeStringToDateOn(text, previous ?? timeDay);
    default:
      return value;
  }
}
