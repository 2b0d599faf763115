import { type Locale, setDefaultOptions } from 'date-fns';
import { bg } from 'date-fns/locale/bg';
import { bs } from 'date-fns/locale/bs';
import { cs } from 'date-fns/locale/cs';
import { da } from 'date-fns/locale/da';
import { de } from 'date-fns/locale/de';
import { enGB } from 'date-fns/locale/en-GB';
import { hr } from 'date-fns/locale/hr';
import { hu } from 'date-fns/locale/hu';
import { it } from 'date-fns/locale/it';
import { nl } from 'date-fns/locale/nl';
import { pl } from 'date-fns/locale/pl';
import { ro } from 'date-fns/locale/ro';
import { sk } from 'date-fns/locale/sk';
import { sl } from 'date-fns/locale/sl';
import { sr } from 'date-fns/locale/sr';

const locales = new Map<string, Locale>(
  Object.entries({ en: enGB, de, nl, da, it, hu, ro, cs, pl, sl, sk, bs, bg, hr, sr }),
);

let currentCode = 'en';

/** Follows the application's language. Dates in a language without a locale are written in British English. */
export function setDateLocale(code: string): void {
  currentCode = code;
  setDefaultOptions({ locale: dateLocaleOf(code) });
}

export function currentDateLocaleCode(): string {
  return currentCode;
}

export function dateLocaleOf(code: string): Locale {
  return locales.get(code) ?? enGB;
}
