import { readFileSync } from 'node:fs';
import coverage from './checks/coverage.json';
import givenTexts from './checks/given-texts.json';

type Catalogue = Readonly<Record<string, string>>;
type Folder = 'kvxmobile' | 'client7' | 'dispatching';

const languages = 'en de nl da it hu ro cs pl sl sk bs bg hr sr fr es pt ru zh tr'.split(' ');
const folders: readonly Folder[] = ['kvxmobile', 'client7', 'dispatching'];

const textOf = (folder: Folder, file: string) =>
  readFileSync(new URL(`./${folder}/${file}.json`, import.meta.url), 'utf8');
const catalogueOf = (folder: Folder, language: string): Catalogue =>
  JSON.parse(textOf(folder, `locale-${language}`));

/** The one form of a catalogue: compact, keys in order of their code points, letters as they are. */
function written(catalogue: Catalogue): string {
  const byCodePoint = Object.entries(catalogue).sort(([a], [b]) => (a < b ? -1 : 1));
  return `{${byCodePoint.map(([key, text]) => `${JSON.stringify(key)}:${JSON.stringify(text)}`).join(',')}}`;
}

/** Names the keys, as the whole text can't be read. */
function outOfOrder(text: string): string[] {
  const keys = [...text.matchAll(/"(\w+)":"/g)].map(([, key]) => key);
  return keys.slice(1).flatMap((key, at) => (keys[at] < key ? [] : [`${keys[at]} before ${key}`]));
}

const marks = (text: string) => (text.match(/\{\{\w+\}\}|\{\}|<[^>]*>/g) ?? []).sort();
const groupOf = (key: string) => key.slice(0, key.indexOf('_'));
const names = (listed: Readonly<Record<string, string>>, language: string) =>
  Object.keys(listed).filter((key) => listed[key].split(' ').includes(language));

/** The texts in which the two wordings of the application differ. */
const wordings = coverage.application.wordings;
const isWordingKey = (key: string) => key in wordings.kvxmobile;

describe.each(folders.flatMap((folder) => languages.map((language) => ({ folder, language }))))(
  '$folder/locale-$language',
  ({ folder, language }) => {
    const catalogue = catalogueOf(folder, language);
    const english = catalogueOf(folder, 'en');
    const entries = Object.entries(catalogue);

    it('is written in the one form, each key once', () => {
      const text = textOf(folder, `locale-${language}`);
      expect(outOfOrder(text)).toEqual([]);
      expect(text).toBe(written(catalogue));
    });

    it('keeps every placeholder and line break of the English text, and ends no text with a line', () => {
      const broken = entries.filter(
        ([key, text]) =>
          !(key in english) ||
          text === '' ||
          /[\r\n]$/.test(text) ||
          `${marks(text)}` !== `${marks(english[key])}`,
      );
      expect(broken).toEqual([]);
    });

    it('says word for word what is given', () => {
      const given: Catalogue = (givenTexts[folder] as Record<string, Catalogue>)[language] ?? {};
      expect(catalogue).toMatchObject(given);
    });
  },
);

it.each(languages.filter((language) => language !== 'en'))(
  '%s holds the texts that it should',
  (language) => {
    const [service, delivery] = (['kvxmobile', 'client7'] as const).map((folder) => {
      const catalogue = catalogueOf(folder, language);
      expect(Object.keys(catalogue).filter(isWordingKey)).toEqual(names(wordings[folder], language));
      return Object.fromEntries(Object.entries(catalogue).filter(([key]) => !isWordingKey(key)));
    });
    expect(delivery, 'client7 says what kvxmobile says, but for the "wordings" in coverage.json').toEqual(
      service,
    );

    const counts = (coverage.application.keysPerGroup as Record<string, Record<string, number>>)[language];
    if (counts) {
      const held: Record<string, number> = {};
      for (const key of Object.keys(service)) held[groupOf(key)] = (held[groupOf(key)] ?? 0) + 1;
      expect(held, 'as in coverage.json, application.keysPerGroup').toEqual(counts);
    } else {
      const lacking = Object.keys(catalogueOf('kvxmobile', 'en')).filter(
        (key) => !isWordingKey(key) && !(key in service),
      );
      expect(lacking, 'as in coverage.json, application.lacking').toEqual(
        names(coverage.application.lacking, language),
      );
    }

    const dispatching = catalogueOf('dispatching', language);
    const lacking = Object.keys(catalogueOf('dispatching', 'en')).filter((key) => !(key in dispatching));
    expect(lacking).toEqual(names(coverage.dispatching.lacking, language));
  },
);

it('the supplement of the dispatching texts says what English says', () => {
  const supplement = JSON.parse(textOf('dispatching', 'supplement-transport-unit-2')) as Catalogue;
  expect(catalogueOf('dispatching', 'en')).toMatchObject(supplement);
  expect(textOf('dispatching', 'supplement-transport-unit-2')).toBe(written(supplement));
});
