/*
 * Checks which translation fields keep their key beside the text and which are overwritten by it.
 */
import { DataType } from '../data-type';
import { localizeTranslationFields } from './localize-translation-fields';

const texts = new Map([['k', 'Text']]);
const fields = Object.fromEntries(
  ['LocalizationID', 'DescriptionLocalizationID', 'Hint'].map((name) => [
    name,
    { name, type: DataType.TTranslation, maxLength: 256 },
  ]),
);

it('puts the text of a label beside its key and any other in place of it', () => {
  const record = { LocalizationID: 'k', DescriptionLocalizationID: 'unknown', Hint: 'k' };
  // The unknown key becomes "" in its own field, and no `localizedDescription` is added.
  expect(localizeTranslationFields(texts, record, fields)).toEqual({
    LocalizationID: 'k',
    localizedLabel: 'Text',
    DescriptionLocalizationID: '',
    Hint: 'Text',
  });
  // The texts go into a copy; the record handed in keeps its key.
  expect(record.Hint).toBe('k');
});

it('hands on a record without such fields as it is', () => {
  const record = { Name: 'k' };
  // `toBe` asks for the same object, so callers that compare by identity see no change.
  expect(localizeTranslationFields(texts, record, {})).toBe(record);
});
