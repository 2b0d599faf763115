/*
 * Checks the cutting with 21 records, one more than two full blocks hold, and with none at all.
 */
import { inBlocks } from './rows-in-blocks';

it('puts records into blocks, in which each still knows its place', () => {
  const items = Array.from({ length: 21 }, (_, nr) => ({ nr }));
  const blocks = inBlocks(items);
  expect(blocks.map((rows) => rows.length)).toEqual([10, 10, 1]);
  expect(blocks.flat()).toEqual(items.map((item, index) => ({ item, index })));
  expect(inBlocks([])).toEqual([]);
});
