/*
 * Holds work open by hand to check that two names run side by side, while a repeated one isn't
 * started again.
 */
import { busySignal } from './busy-signal';

it('is busy until what was started has ended or failed, and starts nothing twice meanwhile', async () => {
  const isBusy = busySignal();
  const started: string[] = [];
  const ends = new Map<string, (failure?: Error) => void>();
  const start = (name: string) =>
    isBusy.during(() => {
      started.push(name);
      return new Promise<void>((resolve, reject) =>
        ends.set(name, (failure) => (failure ? reject(failure) : resolve())),
      );
    }, name);

  const slow = start('slow file');
  // Returns at once because that name is under way; had it started again, this would wait for
  // ever.
  await start('slow file');
  const other = start('other file');
  expect([started, isBusy()]).toEqual([['slow file', 'other file'], true]);

  ends.get('other file')!(new Error('no room'));
  await expect(other).rejects.toThrow('no room');
  expect(isBusy()).toBe(true);
  ends.get('slow file')!();
  await slow;
  expect(isBusy()).toBe(false);

  // The work begins before `during` first waits, so the third start is visible at once.
  void start('slow file');
  expect(started).toHaveLength(3);
});
