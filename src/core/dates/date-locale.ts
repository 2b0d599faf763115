import type { Locale } from 'date-fns';
import { enGB } from 'date-fns/locale/en-GB';
// From its own file: the index would bring to the first page what all others use of it.
import { setDefaultOptions } from 'date-fns/setDefaultOptions';

/** Each language's words for dates are loaded when it is first used. */
const loaders = new Map<string, () => Promise<Locale>>(
  Object.entries({
    de: async () => (await import('date-fns/locale/de')).de,
    nl: async () => (await import('date-fns/locale/nl')).nl,
    da: async () => (await import('date-fns/locale/da')).da,
    it: async () => (await import('date-fns/locale/it')).it,
    hu: async () => (await import('date-fns/locale/hu')).hu,
    ro: async () => (await import('date-fns/locale/ro')).ro,
    cs: async () => (await import('date-fns/locale/cs')).cs,
    pl: async () => (await import('date-fns/locale/pl')).pl,
    sl: async () => (await import('date-fns/locale/sl')).sl,
    sk: async () => (await import('date-fns/locale/sk')).sk,
    bs: async () => (await import('date-fns/locale/bs')).bs,
    bg: async () => (await import('date-fns/locale/bg')).bg,
    hr: async () => (await import('date-fns/locale/hr')).hr,
    // The plain Serbian one is Cyrillic, the application's texts are Latin.
    sr: async () => (await import('date-fns/locale/sr-Latn')).srLatn,
    fr: async () => (await import('date-fns/locale/fr')).fr,
    es: async () => (await import('date-fns/locale/es')).es,
    pt: async () => (await import('date-fns/locale/pt')).pt,
    ru: async () => (await import('date-fns/locale/ru')).ru,
    tr: async () => (await import('date-fns/locale/tr')).tr,
  }),
);
const loaded = new Map([['en', enGB]]);

let currentCode = 'en';

/**
 * Follows the application's language; done when dates are written in it. A language without a locale, or whose
 * locale can't be had, gives dates in British English.
 */
export async function setDateLocale(code: string): Promise<void> {
  currentCode = code;
  try {
    const load = loaders.get(code);
    if (load && !loaded.has(code)) loaded.set(code, await load());
  } finally {
    setDefaultOptions({ locale: dateLocaleOf(currentCode) });
  }
}

export function currentDateLocaleCode(): string {
  return currentCode;
}

export function dateLocaleOf(code: string): Locale {
  return loaded.get(code) ?? enGB;
}
