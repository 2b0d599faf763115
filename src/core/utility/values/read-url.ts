/** Null for what is no address. Phones that get no newer browser have neither `URL.canParse` nor `URL.parse`. */
export function readUrl(text: string, base?: string): URL | null {
  try {
    return new URL(text, base);
  } catch {
    return null;
  }
}
