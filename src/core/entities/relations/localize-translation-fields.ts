import { memoizeByIdentity } from '../../utility/functions/memoize-by-identity';
import { DataType } from '../data-type';
import type { EntityRecord, FieldDefinition } from '../entity-slice';

/** The key of a server-side text to the text in the user's language. */
export type TranslationMap = ReadonlyMap<string, string>;

/** These fields keep their key, and the text goes beside it. */
const textMembers = new Map([
  ['LocalizationID', 'localizedLabel'],
  ['DescriptionLocalizationID', 'localizedDescription'],
]);

/** A copy of the record with the texts that its translation fields mean; a key without text becomes "". */
export function localizeTranslationFields<T extends EntityRecord>(
  translations: TranslationMap,
  record: T,
  fields: Readonly<Record<string, FieldDefinition>>,
): T {
  const names = translationFieldsOf(fields);
  if (!names.length) return record;
  const localized: Record<string, unknown> = { ...record };
  for (const name of names) {
    const text = translations.get(record[name] as string);
    localized[text === undefined ? name : (textMembers.get(name) ?? name)] = text ?? '';
  }
  return localized as T;
}

const translationFieldsOf = memoizeByIdentity((fields: Readonly<Record<string, FieldDefinition>>) =>
  Object.keys(fields).filter((name) => fields[name].type === DataType.TTranslation),
);
