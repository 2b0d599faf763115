import { settleHidden } from './settle-hidden';

/** Fields that are all filled in, each hidden while one of those beside it can be seen. */
function settle(hiddenBy: Record<string, string>, before: readonly string[] = []): string {
  const rules = Object.entries(hiddenBy).map(([part, others]) => ({
    part,
    isHidden: (seen: ReadonlySet<string>) => [...others].some((other) => seen.has(other)),
  }));
  const all = Object.keys(hiddenBy);
  const seenWithout = (hidden: ReadonlySet<string>) => new Set(all.filter((part) => !hidden.has(part)));
  return [...seenWithout(settleHidden(rules, new Set(before), seenWithout))].join('');
}

it.each([
  ['a field by one above it', { a: '', b: 'a' }, 'a'],
  ['a field no more, once the one below it is hidden itself', { a: 'b', b: 'c', c: '' }, 'ac'],
  ['along a chain from its end', { a: 'b', b: 'c', c: 'd', d: 'e', e: '' }, 'ace'],
  ['one of two fields that hide each other', { a: 'b', b: 'a' }, 'b'],
  ['no field by itself', { a: 'a' }, 'a'],
  ['not all fields of a ring', { a: 'b', b: 'c', c: 'a', d: '' }, expect.stringMatching(/^[abc]+d$/)],
])('hides %s', (_what, hiddenBy, seen) => {
  expect(settle(hiddenBy as unknown as Record<string, string>)).toEqual(seen);
});

it('leaves the one of two fields that was there', () => {
  expect([settle({ a: 'b', b: 'a' }, ['a']), settle({ a: 'b', b: 'a' }, ['b'])]).toEqual(['b', 'a']);
});
