import { convertValue } from '../../core/conversion/convert-value';
import { DataType } from '../../core/entities/data-type';
import { base64DecodeUtf8 } from '../../core/utility/files/base64';
import { serverAddress } from '../../core/utility/values/server-address';
import { defaultLanguage, shippedLanguages } from '../../platform/localisation/languages';
import type { ConfigLinkData } from '../../state/app/app.actions';

/** The keys of a configuration text; a key written in other letters is none. */
const ConfigLinkDataType = {
  Server: DataType.TString,
  Port: DataType.TInt,
  FMExtID: DataType.TString,
  Locale: DataType.TString,
  SSL: DataType.TBool,
};

const defaults: ConfigLinkData = {
  URL: '',
  Server: '',
  Port: 0,
  FMExtID: '',
  Locale: defaultLanguage,
  SSL: true,
};

/** True for the hash of an address that sets up the application. */
export function isConfigLink(hash: string): boolean {
  return isConfigText(decodeHash(hash));
}

export function isConfigText(text: string): boolean {
  return text.toLowerCase().startsWith('appsettings?');
}

/** Mail and chat programs escape the signs at its end. */
export function decodeHash(hash: string): string {
  return base64DecodeUtf8(decodeEscapes(hash.replace('#', '')));
}

/** The part of an application link that carries its content. */
export function getBase64FromUrl(link: string): string | undefined {
  if (link.includes('?')) return decodeEscapes(link).split('?').at(-1);
  const start = ['/#', '//'].find((mark) => link.includes(mark));
  return start && decodeEscapes(link.split(start).at(-1)!);
}

/** Tools that write the Base64 text like to end it with a line break, which would belong to the last value. */
export function getObjectFromString(text: string): Record<string, string | undefined> {
  const pairs = text
    .slice(text.indexOf('?') + 1)
    .trimEnd()
    .split('&');
  return Object.fromEntries(
    pairs.map((pair) => {
      const [key, value] = pair.split('=');
      return [key, value];
    }),
  );
}

export function processConfigLinkData(raw: Readonly<Record<string, string | undefined>>): ConfigLinkData {
  const given = Object.entries(ConfigLinkDataType)
    .filter(([key]) => Object.hasOwn(raw, key))
    .map(([key, type]) => [key, convertValue(raw[key], type)])
    .filter(([, value]) => value !== null);
  const link: ConfigLinkData = { ...defaults, ...Object.fromEntries(given) };
  return { ...link, Locale: toShippedLanguage(link.Locale), URL: serverAddress(toUrl(link)) };
}

/** "de-AT" is German too. Any other language would have no catalogue, now or ever. */
function toShippedLanguage(locale: string): string {
  const language = locale.slice(0, 2).toLowerCase();
  return shippedLanguages.includes(language) ? language : defaultLanguage;
}

function toUrl({ SSL, Server, Port }: ConfigLinkData): string {
  return `http${SSL ? 's' : ''}://${Server}${Port > 0 ? `:${Port}` : ''}`;
}

/** A percent sign that escapes nothing stays one. */
function decodeEscapes(link: string): string {
  try {
    return decodeURIComponent(link);
  } catch {
    return link;
  }
}
