/*
 * Checks how a source range prints its excerpt, merges with another range and rejects bad bounds.
 * Offsets count from 0, while the printed lines and columns count from 1.
 */
import { SourceRange } from './source-range';

const words = 'one two three four five six seven eight nine ten';

function excerpt(code: string, part: string): string {
  const start = code.indexOf(part);
  return new SourceRange(code, start, start + part.length).toString();
}

it('underlines its part of the source', () => {
  expect(excerpt('foo + bar', 'bar')).toBe('foo + bar\n      ^^^\n(line 1 column 7)');
  // An empty range still gets one caret, here just behind the last character.
  expect(new SourceRange({ name: 'form', code: 'ab' }).getEndRange().toString()).toBe(
    'ab\n  ^\n(form line 1 column 3)',
  );
});

it('shows some of the text around, and lines within reach', () => {
  // "six" starts at 24, so the excerpt begins at 4; the ellipsis moves the carets from 20 to 21.
  // The 21 characters behind it are one too many and get cut.
  expect(excerpt(words, 'six')).toBe(
    '…two three four five six seven eight nine te…\n'.concat(' '.repeat(21) + '^^^\n(line 1 column 25)'),
  );
  expect(excerpt('first line\nsecond', 'second')).toBe('first line\nsecond\n^^^^^^\n(line 2 column 1)');
});

it('stands alone when it is long or has several lines', () => {
  expect(excerpt('a\r\nb c', 'a\r\nb')).toBe('a␍␤b (line 1 column 1)');
  // The words take 48 characters, more than the 40 an excerpt may underline.
  expect(excerpt(`${words}!`, words)).toBe(`${words} (line 1 column 1)`);
});

it('spans what it is merged with, but only in the same text', () => {
  // These are "two" and "four"; merging in reverse order still gives 4 to 18.
  const [first, last] = [new SourceRange(words, 4, 7), new SourceRange(words, 14, 18)];
  expect(last.mergeWith(first).code).toBe('two three four');
  expect(first.mergeWith(new SourceRange('other'))).toBe(first);
});

it('refuses places outside the text', () => {
  expect(() => new SourceRange('ab', 2, 1)).toThrow('End (1) cannot be before start (2).');
  expect(() => new SourceRange('ab', 0, 3)).toThrow('End (3) is out of bounds.');
});
