/*
 * Checks where lines break, with made-up word widths.
 */
import { wrapWords } from './signature-image';

/**
 * "Signed" takes 70 and "by" 30: 100 still fits below 101.
 */
const widthOf = (word: string) => (word.length + 1) * 10;

it.each([
  ['Signed by Ann', 200, ['Signed by Ann']],
  ['Signed by Ann', 101, ['Signed by', 'Ann']],
  ['Donaudampfschiff Ann', 60, ['Donaudampfschiff', 'Ann']],
])('wraps %j into %j pixels', (text, room, lines) => expect(wrapWords(text, room, widthOf)).toEqual(lines));
