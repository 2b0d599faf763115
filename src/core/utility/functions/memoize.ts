import { stringifyValue } from '../records/json';

const capacity = 10;

/** Keeps the results of the ten calls used last. Calls are the same when their keys are. */
export function memoize<A extends readonly unknown[], R>(
  compute: (...args: A) => R,
  keyOf: (...args: A) => unknown = (...args) => stringifyValue(args),
): (...args: A) => R {
  const results = new Map<unknown, R>();
  return (...args) => {
    const key = keyOf(...args);
    const result = results.has(key) ? results.get(key)! : compute(...args);
    results.delete(key);
    results.set(key, result);
    if (results.size > capacity) results.delete(results.keys().next().value);
    return result;
  };
}
