import type { ValidationErrors } from '@angular/forms';
import { setDateLocale } from '../../../core/dates/date-locale';
import type { TranslatableText } from '../../../platform/localisation/localization.service';
import { validationMessages } from './validation-messages';

const translate = (text: TranslatableText) =>
  typeof text === 'string' ? text : Object.values(text).reverse().join(' ');
const key = (end: string) => `layout_elements_input_field_${end}`;

beforeAll(() => setDateLocale('de'));
afterAll(() => setDateLocale('en'));

it.each<[ValidationErrors | null, boolean, string[]]>([
  [null, true, []],
  [{ required: true }, false, []],
  [{ required: true }, true, [key('required')]],
  [
    { minlength: { requiredLength: 3, actualLength: 0 }, errorMessage: 'So nicht' },
    false,
    ['So nicht', `${key('min_length')} 3`],
  ],
  [{ max: { max: 480, actual: 600 } }, false, [`${key('max')} 480`]],
  [
    { minDate: '2024-05-01', maxTime: '07:30' },
    false,
    [`${key('min_date')} 01.05.2024`, `${key('max_time')} 07:30`],
  ],
  [{ minDateTime: '2024-05-01T07:30' }, false, [`${key('min_date')} 01.05.2024 07:30`]],
  [{ pattern: { requiredPattern: 'a' } }, true, []],
  [{ unreadable: true }, false, []],
  [{ unreadable: true }, true, ['1,2 / 1200 global_value_number_error']],
  [{ unreadable: 'integer' }, true, ['global_value_integer_error']],
])('%j, touched: %s, reads %j', (errors, isTouched, messages) => {
  expect(validationMessages(errors, isTouched, translate, '1,2 / 1200')).toEqual(messages);
});
