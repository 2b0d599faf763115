import { readUrl } from './read-url';

/**
 * The address of a server as the browser takes it, for comparing two: a login may have written the same one in another way
 * than a link, and in "https://known@foreign" the first name is none.
 */
export function serverAddress(address: string): string {
  const url = readUrl(address);
  return url ? url.origin + url.pathname.replace(/\/$/, '') : address;
}
