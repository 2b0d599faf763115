/*
 * Checks that numbers for new records count down from -1, fill gaps and skip what is stored, taken
 * or still queued.
 */
import type { LocalChanges } from './entity-changes';
import { negativeIdsOf, nextFreeNegativeId } from './next-free-negative-id';

describe('nextFreeNegativeId', () => {
  it.each([
    { stored: [], taken: undefined, next: -1 },
    { stored: [-1, -2, 1, 2], taken: undefined, next: -3 },
    { stored: [-1, -3], taken: undefined, next: -2 },
    { stored: [], taken: [-1, -2], next: -3 },
    { stored: [], taken: -1, next: -2 },
  ])('with $stored stored and $taken taken is $next', ({ stored, taken, next }) => {
    expect(nextFreeNegativeId(Object.fromEntries(stored.map((id) => [id, {}])), taken)).toBe(next);
  });

  it('leaves out the number of a deleted record that a queued request still means', () => {
    const queued: LocalChanges[] = [
      { Interruption: { '-1': { Text: 'Dentist' } } },
      { Task: { '-2': {}, '17': {} } },
      {},
    ];
    // Nothing is stored, yet -1 counts as taken because the queue names it under `Interruption`;
    // the -2 belongs to `Task` and does not count.
    expect(nextFreeNegativeId({}, negativeIdsOf('Interruption', queued))).toBe(-2);
    expect(negativeIdsOf('Task', queued)).toEqual([-2]);
  });
});
