/** A language of the application and the locale in which its dates and numbers are written. */
export interface Language {
  readonly code: string;
  readonly locale: string;
  readonly region: string;
  readonly name: string;
}

/** In the order of the language choice. */
export const languages: readonly Language[] = [
  { code: 'de', locale: 'de-DE', region: 'DE', name: 'Deutsch' },
  { code: 'en', locale: 'en-GB', region: 'GB', name: 'English' },
  { code: 'nl', locale: 'nl-NL', region: 'NL', name: 'Nederlands' },
  { code: 'da', locale: 'da-DK', region: 'DK', name: 'Dansk' },
  { code: 'it', locale: 'it-IT', region: 'IT', name: 'Italiano' },
  { code: 'hu', locale: 'hu-HU', region: 'HU', name: 'Magyar' },
  { code: 'ro', locale: 'ro-RO', region: 'RO', name: 'Română' },
  { code: 'cs', locale: 'cs-CZ', region: 'CZ', name: 'České' },
  { code: 'pl', locale: 'pl-PL', region: 'PL', name: 'Polski' },
  { code: 'sl', locale: 'sl-SI', region: 'SI', name: 'Slovenski' },
  { code: 'sk', locale: 'sk-SK', region: 'SK', name: 'Slovensky' },
  { code: 'bs', locale: 'bs-BA', region: 'BA', name: 'Bosanski' },
  { code: 'bg', locale: 'bg-BG', region: 'BG', name: 'Български' },
  { code: 'hr', locale: 'hr-HR', region: 'HR', name: 'Hrvatski' },
  { code: 'sr', locale: 'sr-RS', region: 'RS', name: 'Srpski' },
];

export const defaultLanguage = 'en';

/** Have a catalogue, but only a configuration link makes them active. */
const shippedBesides = ['fr', 'es', 'pt', 'ru', 'zh', 'tr'];

export const shippedLanguages: readonly string[] = [...languages.map(({ code }) => code), ...shippedBesides];

/** The texts of the language choice: the flag of the region and the language's own name. */
export const LanguageNames: ReadonlyMap<string, string> = new Map(
  languages.map(({ code, region, name }) => [code, `${flag(region)} ${name}`]),
);

/** The locale of a language; one without a row of its own is written as English. */
export function localeOf(language: string): string {
  return languages.find(({ code }) => code === language)?.locale ?? 'en-GB';
}

/**
 * Where the plain locale would give another script or none of the language's words: Serbian texts are Latin, and
 * browsers have no Bosnian names of months and days, but those that Serbian has in Bosnia. The others have no plain one.
 */
const formattingLocales: Readonly<Record<string, string>> = {
  sr: 'sr-Latn-RS',
  bs: 'sr-Latn-BA',
  fr: 'fr-FR',
  es: 'es-ES',
  pt: 'pt-PT',
  ru: 'ru-RU',
  tr: 'tr-TR',
};

/** The locale in which numbers and dates are formatted. */
export function formattingLocaleOf(language: string): string {
  return formattingLocales[language] ?? localeOf(language);
}

function flag(region: string): string {
  return String.fromCodePoint(
    ...[...region].map((letter) => 0x1f1e6 + letter.charCodeAt(0) - 'A'.charCodeAt(0)),
  );
}
