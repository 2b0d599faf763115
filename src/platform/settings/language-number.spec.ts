/*
 * Pins the server's numbers for language tags, with English as the fallback.
 */
import { languageNumberOf } from './language-number';

it.each([
  ['', 10],
  ['DE', 0],
  ['de-AT', 0],
  ['ro', 120],
  ['sl', 10],
  ['zh-CN', 10],
])('the server knows "%s" as %d', (tag, number) => {
  expect(languageNumberOf(tag)).toBe(number);
});
