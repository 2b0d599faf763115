/*
 * Covers the helpers for plain data: paths into records, sorting, picking members, JSON and trees.
 * The cases centre on the borders between a missing value, null and an empty one, and on leaving
 * the input unchanged.
 */
import { buildTree } from './build-tree';
import { parseJson, parseJsonWithDates, stringifyValue } from './json';
import { sortBy } from './lists';
import { getByPath, omitKeys, pickKeys } from './records';

// The fallback 5 stands in for a member that is missing, not for one that is null; an empty path
// gives it too.
it.each([
  [['a', 'b'], null],
  [['a', 'c'], 5],
  [['a', 'b', 'c'], 5],
  [['a', 'd', '0'], 7],
  [[], 5],
])('follows %j to %j', (path, value) => {
  expect(getByPath({ a: { b: null, d: [7] } }, path, 5)).toBe(value);
});

it('sorts a copy by the first key that differs', () => {
  const rows = [
    { name: 'b', at: { day: new Date(2) } },
    { name: 'a', at: { day: new Date(2) } },
    { name: 'c', at: { day: new Date(1) } },
  ];
  // Dates compare by their time, so "a" and "b" tie on the day although their Date objects differ,
  // and the name decides.
  expect(sortBy(rows, ['at', 'day'], 'name').map((row) => row.name)).toEqual(['c', 'a', 'b']);
  expect(sortBy(rows, (a, b) => b.name.localeCompare(a.name)).map((row) => row.name)).toEqual([
    'c',
    'b',
    'a',
  ]);
  expect(rows[0].name).toBe('b');
});

// Numeric keys match members by their text, and picked members keep the record's order, not that
// of the request.
it('picks and omits members by their text', () => {
  expect(omitKeys({ 1: 'a', 2: 'b' }, [1])).toEqual({ 2: 'b' });
  expect(Object.keys(pickKeys({ x: 1, y: 2, z: 3 }, ['z', 'x']))).toEqual(['x', 'z']);
});

it('writes and reads values as texts', () => {
  expect([null, undefined, () => 1, 'a', { a: 1 }].map(stringifyValue)).toEqual(['', '', '', 'a', '{"a":1}']);
  // An array that is already parsed gives null; only plain objects pass through.
  expect(['{"a":1}', { a: 1 }, '{', '', 5, [1]].map((value) => parseJson(value))).toEqual([
    { a: 1 },
    { a: 1 },
    null,
    null,
    null,
    null,
  ]);
});

it('revives only date-times with an offset or a fraction of seconds', () => {
  const texts = [
    '2024-03-05T14:07:09+01:00',
    '2024-03-05T13:07:09.120Z',
    '2024-03-05T13:07:09Z',
    '2024-03-05',
  ];
  expect(parseJsonWithDates(JSON.stringify(texts))).toEqual([
    new Date('2024-03-05T13:07:09Z'),
    new Date('2024-03-05T13:07:09.120Z'),
    texts[2],
    texts[3],
  ]);
  // The pattern also matches inside a longer text; the text survives because no valid date can be
  // made of the whole.
  expect(parseJsonWithDates('["at 2024-03-05T14:07:09+01:00 sharp"]')).toEqual([
    'at 2024-03-05T14:07:09+01:00 sharp',
  ]);
});

it('builds a tree whose mapper may drop nodes', () => {
  const items = [
    { id: 1, parent: 0 },
    { id: 2, parent: 1 },
    { id: 3, parent: 1 },
  ];
  const childrenOf = (node: { id: number }) => items.filter((item) => item.parent === node.id);
  // Children are mapped before their parent, so node 1 already sees its list without node 3. The
  // empty list drops a node, and a list of one is flattened into its place.
  const tree = buildTree(childrenOf, [items[0]], (node) => (node.id === 3 ? [] : [{ ...node, seen: true }]));
  expect(tree).toEqual([
    {
      id: 1,
      parent: 0,
      disabled: false,
      seen: true,
      children: [{ id: 2, parent: 1, disabled: false, seen: true, children: [] }],
    },
  ]);
});
