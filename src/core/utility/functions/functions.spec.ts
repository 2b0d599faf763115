/*
 * Checks what memoize keeps and drops, and when activeWhile holds a subscription to its source.
 */
import { Subject } from 'rxjs';
import { memoize } from './memoize';
import { activeWhile } from './streams';

it('remembers the ten results used last', () => {
  const compute = vi.fn((value: { n: number }) => value.n * 2);
  const remembered = memoize(compute);
  for (let n = 0; n < 10; n++) remembered({ n });
  expect(remembered({ n: 0 })).toBe(0);
  expect(compute).toHaveBeenCalledTimes(10);
  // Reading 0 again made it the newest, so the eleventh key pushes out 1: 0 is still known, and 1
  // has to be computed anew.
  remembered({ n: 10 });
  remembered({ n: 0 });
  expect(compute).toHaveBeenCalledTimes(11);
  remembered({ n: 1 });
  expect(compute).toHaveBeenCalledTimes(12);
});

// A stored undefined must count as known, which is why memoize asks has() and not the value.
it('remembers a result that is nothing', () => {
  const compute = vi.fn(() => undefined);
  const remembered = memoize(compute);
  remembered();
  remembered();
  expect(compute).toHaveBeenCalledTimes(1);
});

it('subscribes a source while its gate is open', () => {
  const gate = new Subject<boolean>();
  const source = new Subject<number>();
  const passed: number[] = [];
  source.pipe(activeWhile(gate)).subscribe((value) => passed.push(value));
  source.next(1);
  gate.next(true);
  source.next(2);
  // A repeated true changes nothing; false unsubscribes the source, so 4 is lost.
  gate.next(true);
  source.next(3);
  gate.next(false);
  source.next(4);
  expect(source.observed).toBe(false);
  gate.next(true);
  source.next(5);
  expect(passed).toEqual([2, 3, 5]);
});
