import { normalizeServerDate, normalizeServerTime, parseDayMonthYear } from '../dates/server-dates';
import { DataType } from '../entities/data-type';
import { stringifyValue } from '../utility/records/json';
import { parseDecimal, parseIntOrNull } from '../utility/values/numbers';
import { toBoolean } from '../utility/values/to-boolean';

/** A stored or received value as its field's type wants it; null for what does not read as one. */
export function convertValue(value: unknown, type: DataType): unknown {
  switch (type) {
    case DataType.TEnum:
    case DataType.TInt:
    case DataType.TDistance:
    case DataType.TDuration:
      return parseIntOrNull(value);
    case DataType.TFloat:
    case DataType.TCurrency:
      return withoutMereRest(parseDecimal(value));
    case DataType.TDate:
      return parseDayMonthYear(value);
    case DataType.TTime:
      return normalizeServerTime(value);
    case DataType.TDateTime:
      return normalizeServerDate(value);
    case DataType.TBool:
      return toBoolean(value);
    case DataType.TCustomType:
      return null;
    default:
      return stringifyValue(value);
  }
}

/** The office reckons with decimals: for its computer 0.3 less 0.1 and 0.2 is -2.8e-17, which is nothing to pay. */
function withoutMereRest(amount: number | null): number | null {
  return amount !== null && Math.abs(amount) < 1e-9 ? 0 : amount;
}
