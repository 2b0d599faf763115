import { formatWithLocale } from '../../core/dates/date-texts';
import { isDateString, isDateTimeMinuteString, isTimeString } from '../../core/dates/date-tests';
import { toLocalIsoDay, toLocalIsoMinutes } from '../../core/dates/iso-texts';
import { parseDayMonthYear, readDate } from '../../core/dates/server-dates';
import { parseDecimal } from '../../core/utility/values/numbers';
import { isFunction, isPlainObject, isString } from '../../core/utility/values/type-tests';
import { entryElementsOf, type FormValues } from './expression-values';
import type { FormElement } from './form-elements';
import { numberOrDigits } from './number-or-digits';

/** How the texts of fields that aren't for texts are read; what isn't readable leaves them empty. */
const readers: Readonly<Record<string, (text: string) => unknown>> = {
  number: (text) => numberOrDigits(text, parseDecimal(text)) ?? '',
  date: (text) => {
    // Server dates begin in 1970, but a house may be older.
    if (isDateString(text)) return text;
    const day = parseDayMonthYear(text);
    return day ? toLocalIsoDay(day) : '';
  },
  time: (text) => (isTimeString(text) ? text : formatWithLocale(readDate(text), 'HH:mm')),
  datetime: (text) => (isDateTimeMinuteString(text) ? text : toLocalIsoMinutes(readDate(text))),
};

/** The field holds something else than a text, and takes only what reads as that. */
export function isReadField({ config }: FormElement): boolean {
  return Object.hasOwn(readers, config.inputType ?? '');
}

/**
 * A kept value as the field of the element holds it; nothing for one that doesn't fit. The office may have designed the
 * form anew since the value was kept.
 */
export function fittingValue(element: FormElement, value: unknown): unknown {
  switch (element.type) {
    case 'listInput':
      return Array.isArray(value)
        ? value.filter(isPlainObject).map((entry) => fittingEntry(element, entry))
        : undefined;
    case 'customCheckbox':
      return typeof value === 'boolean' ? value : undefined;
    case 'select':
      return isFunction(value) || typeof value === 'object' ? undefined : chosenValue(element, value);
    default:
      // Null stood for something unreadable.
      if (value === null) return '';
      return isString(value) || typeof value === 'number' ? readText(element, String(value)) : undefined;
  }
}

function fittingEntry(list: FormElement, entry: FormValues): FormValues {
  const fields = entryElementsOf(list).map(
    (field) => [field.outputId, fittingValue(field, entry[field.outputId])] as const,
  );
  return Object.fromEntries(fields.filter(([, value]) => value !== undefined));
}

export function readText(element: FormElement, text: string): unknown {
  return text && isReadField(element) ? readers[element.config.inputType!](text) : text;
}

/** Kept as a text, a choice is still the number that it was. */
function chosenValue({ config }: FormElement, value: unknown): unknown {
  const options = Array.isArray(config['options']) ? config['options'].filter(isPlainObject) : [];
  const chosen = options.find((option) => String(option['value']) === String(value));
  return chosen ? chosen['value'] : value;
}
