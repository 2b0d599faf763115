import { readTypedNumber } from '../../core/format/typed-number';
import { formattingLocaleOf, shippedLanguages } from './languages';

it('begins decimals with a comma, but in English and Chinese', () => {
  const others = shippedLanguages.filter(
    (code) => readTypedNumber('1,013', formattingLocaleOf(code)) !== 1.013,
  );
  expect(others).toEqual(['en', 'zh']);
});
