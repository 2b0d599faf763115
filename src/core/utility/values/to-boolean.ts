import { isString } from './type-tests';

const truthTexts: readonly string[] = ['1', 'true', 'yes'];

/** The server's truth texts, in exactly this letter case; every other text is false. */
export function toBoolean(value: unknown): boolean {
  return isString(value) ? truthTexts.includes(value) : Boolean(value);
}
