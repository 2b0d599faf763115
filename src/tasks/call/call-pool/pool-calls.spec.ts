/*
 * Checks the rules of the pool as plain functions: which calls are offered, in what order, and
 * which fields a search looks at.
 */
import type { Task } from '../../../core/entities/entity-types';
import { filterTasksOnSearch, isInPool, sortPoolCalls } from './pool-calls';

it.each<[string, Partial<Task>, boolean]>([
  ['confirmed and free', { Status: 2 }, true],
  ['free again', { Status: 3, TourEngineerNr: 0 }, true],
  ['taken', { Status: 2, TourEngineerNr: 17 }, false],
  ['under way', { Status: 4 }, false],
  ['deleted', { Status: -1 }, false],
  ['incomplete', { Status: 0 }, true],
  ['without a status', {}, false],
])('offers a call that is %s: %3$s', (_, call, isOffered) => {
  expect(isInPool({ Nr: 1, ...call })).toBe(isOffered);
});

it('sorts by distance, what has none last, and back', () => {
  const calls = [3200, undefined, 800, 1500].map((meters, at) => ({
    Nr: at,
    DistanceToLastKnownEngineerPos: meters,
  }));
  // Distance goes first on purpose: if the list were sorted in place, the order by priority after
  // it would come out changed.
  const order = (sorting: 'distance' | 'priority') => sortPoolCalls(calls, sorting).map(({ Nr }) => Nr);
  // Each number is the place in the input: 800 is call 2, 1500 is call 3, 3200 is call 0, and call
  // 1 has no distance.
  expect([order('distance'), order('priority')]).toEqual([
    [2, 3, 0, 1],
    [0, 1, 2, 3],
  ]);
});

// "urgent" stands only in Info, which is not a searched field; "MAIN" matches the street in spite
// of its case.
it.each([
  ['MAIN', true],
  ['urgent', false],
])('searches for %j where a call is named: %s', (filter, isFound) => {
  expect(filterTasksOnSearch(filter, { Nr: 1, Street: 'Main road', Info: 'urgent' })).toBe(isFound);
});
