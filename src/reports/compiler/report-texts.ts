/**
 * Holds the fixed texts of reports by language and looks them up by name, with English for a tag
 * that isn't listed.
 */
const texts = {
  en: {
    callReport: 'Call Report',
    customerReport: 'Customer Report',
    invalidValue: 'Invalid value.',
    patternMismatch: 'Value does not match required pattern.',
  },
  de: {
    callReport: 'Auftragsbericht',
    customerReport: 'Kundenbericht',
    invalidValue: 'Wert ungültig.',
    patternMismatch: 'Wert entspricht nicht dem nötigen Format.',
  },
} as const;

type ReportLocale = keyof typeof texts;
export type ReportText = keyof (typeof texts)['en'];

export const defaultReportLocale = 'en';

export function isReportLocale(tag: string): tag is ReportLocale {
  // The tag must match exactly, so "de-AT" gets English. Inherited names such as "toString" don't
  // count as languages.
  return Object.hasOwn(texts, tag);
}

/** Reports speak two languages; the others get English. */
export function reportText(name: ReportText, localeTag: string): string {
  return texts[isReportLocale(localeTag) ? localeTag : defaultReportLocale][name];
}
