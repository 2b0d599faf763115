import type { ValidationErrors } from '@angular/forms';
import { autoFormatDate } from '../../../core/dates/date-texts';
import { isTruthy } from '../../../core/utility/values/type-tests';
import type { TranslatableText } from '../../../platform/localisation/localization.service';

/** The error of a date or time field, the end of its text's key, and the parameter that names the limit. */
const dateLimits = [
  ['minDate', 'min_date', 'minDate'],
  ['maxDate', 'max_date', 'maxDate'],
  ['minTime', 'min_time', 'minTime'],
  ['maxTime', 'max_time', 'maxTime'],
  ['minDateTime', 'min_date', 'minDate'],
  ['maxDateTime', 'max_date', 'maxDate'],
] as const;

/**
 * What a field says of its errors. That it must be filled it says only to those who have been there.
 * @param Example how to write a number that can't be read
 */
export function validationMessages(
  errors: ValidationErrors | null,
  isTouched: boolean,
  translate: (text: TranslatableText) => string,
  Example?: string,
): string[] {
  if (!errors) return [];
  const say = (key: string, parameters: Readonly<Record<string, unknown>> = {}) =>
    translate({ ...parameters, key: `layout_elements_input_field_${key}` });
  const { required, unreadable, errorMessage, minlength, maxlength, min, max } = errors;
  return [
    required && isTouched && say('required'),
    unreadable === 'integer' && isTouched && translate('global_value_integer_error'),
    unreadable === true && isTouched && Example && translate({ key: 'global_value_number_error', Example }),
    errorMessage,
    minlength && say('min_length', { minLength: minlength.requiredLength }),
    maxlength && say('max_length', { maxLength: maxlength.requiredLength }),
    min && say('min', { min: min.min }),
    max && say('max', { max: max.max }),
    ...dateLimits.map(
      ([error, key, name]) => errors[error] && say(key, { [name]: autoFormatDate(errors[error]) }),
    ),
  ].filter(isTruthy);
}
