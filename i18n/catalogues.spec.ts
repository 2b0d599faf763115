import { readdirSync, readFileSync } from 'node:fs';

const folders = ['kvxmobile', 'client7'];
const read = (folder: string, file: string) =>
  readFileSync(new URL(`./${folder}/${file}`, import.meta.url), 'utf8');
const files = folders.flatMap((folder) =>
  readdirSync(new URL(`./${folder}/`, import.meta.url)).map((file) => ({ folder, file })),
);

/** The one form of a catalogue: compact, keys in order of their code points, letters as they are. */
function written(catalogue: Record<string, string>): string {
  const byCodePoint = Object.entries(catalogue).sort(([a], [b]) => (a < b ? -1 : 1));
  return `{${byCodePoint.map(([key, text]) => `${JSON.stringify(key)}:${JSON.stringify(text)}`).join(',')}}`;
}

const marks = (text: string) => (text.match(/\{\{\w+\}\}|<[^>]*>/g) ?? []).sort();

describe.each(files)('$folder/$file', ({ folder, file }) => {
  const text = read(folder, file);
  const catalogue = JSON.parse(text) as Record<string, string>;
  const english = JSON.parse(read(folder, 'locale-en.json')) as Record<string, string>;

  it('is named after its language and written in the one form, each key once', () => {
    expect(file).toMatch(/^locale-[a-z]{2}\.json$/);
    expect(text).toBe(written(catalogue));
  });

  it('holds only keys and texts that the English catalogue has a place for', () => {
    const strange = Object.entries(catalogue)
      .filter(([key, value]) => !(key in english) || value === '' || /[\r\n]$/.test(value))
      .map(([key]) => key);
    expect(strange).toEqual([]);
  });

  it('keeps every placeholder and line break of the English text', () => {
    const broken = Object.entries(catalogue).filter(
      ([key, value]) => `${marks(value)}` !== `${marks(english[key])}`,
    );
    expect(broken).toEqual([]);
  });
});

it.each(folders)('the German of %s lacks only the texts that stay English', (folder) => {
  const german = JSON.parse(read(folder, 'locale-de.json')) as Record<string, string>;
  const lacking = Object.keys(JSON.parse(read(folder, 'locale-en.json'))).filter((key) => !(key in german));
  expect(lacking).toEqual([
    'customer_details_change_date',
    'customer_details_entry_date',
    'entry_date_of_a_cutomer',
  ]);
});

it('the two wordings of a language differ in five texts alone', () => {
  for (const language of ['en', 'de']) {
    const [service, delivery] = folders.map(
      (folder) => JSON.parse(read(folder, `locale-${language}.json`)) as Record<string, string>,
    );
    expect(Object.keys(service).filter((key) => service[key] !== delivery[key])).toEqual([
      'callprocess_taskerror_activecallremoved',
      'callprocess_taskerror_scheduled_other_engineer',
      'global_label_tour',
      'material_orders_for_call',
      'tourprocess_tourerror_activetourremoved',
    ]);
  }
});
