import { canGoForward, isReachable, stepStatus } from './steps';

it('tells what is done, active and open', () => {
  expect([0, 1, 2, 3].map((index) => stepStatus(index, 2))).toEqual(['done', 'done', 'active', 'open']);
});

it('lets nobody beyond the active step', () => {
  expect([-1, 0, 2, 3].map((index) => isReachable(index, 2))).toEqual([false, true, true, false]);
});

it.each([
  { selected: 2, active: 2, steps: 4, can: false },
  { selected: 1, active: 2, steps: 4, can: true },
  { selected: 3, active: 4, steps: 4, can: false },
  { selected: 2, active: 4, steps: 4, can: true },
])('goes forward from $selected with $active of $steps active: $can', ({ selected, active, steps, can }) => {
  expect(canGoForward(selected, active, steps)).toBe(can);
});
