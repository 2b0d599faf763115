import { clearNumbersFor, readTypedNumber } from '../../core/format/typed-number';
import type { TranslatableText } from '../../platform/localisation/localization.service';

/** What is wrong with a text that should be a number and none below 0; null where nothing is. */
export function numberMistake(text: string, locale: string, mostDecimals?: number): TranslatableText | null {
  const number = readTypedNumber(text, locale, mostDecimals);
  if (mostDecimals === 0 && !Number.isInteger(number)) return 'global_value_integer_error';
  if (number === null) return { key: 'global_value_number_error', Example: clearNumbersFor(text, locale) };
  return number < 0 ? 'global_value_positivenumber_error' : null;
}
