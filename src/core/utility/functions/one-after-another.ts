import { noop } from './functions';

/** Runs tasks in the order in which they come, each when the one before it is over, however that ended. */
export function oneAfterAnother(): <T>(task: () => Promise<T>) => Promise<T> {
  let last: Promise<unknown> = Promise.resolve();
  return (task) => {
    const result = last.then(task);
    last = result.catch(noop);
    return result;
  };
}
