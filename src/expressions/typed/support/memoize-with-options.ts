interface MemoizeOptions<A extends readonly unknown[]> {
  /** The most results kept; the oldest go first. */
  readonly maxSize?: number;
  /** What tells most calls apart, so that few have to be compared. The first argument, unless said otherwise. */
  readonly keyOf?: (...args: A) => unknown;
}

interface Call<A extends readonly unknown[], R> {
  readonly args: A;
  readonly result: R;
}

/** Gives the result of an earlier call when it gets the very same arguments again. */
export function memoizeWithOptions<A extends readonly unknown[], R>(
  compute: (...args: A) => R,
  { maxSize = Infinity, keyOf = (...args) => args[0] }: MemoizeOptions<A> = {},
): (...args: A) => R {
  const callsByKey = new Map<unknown, Call<A, R>[]>();
  let size = 0;

  function remember(key: unknown, call: Call<A, R>): void {
    if (size >= maxSize) {
      const [[oldest, calls]] = callsByKey;
      callsByKey.delete(oldest);
      size -= calls.length;
    }
    size++;
    const calls = callsByKey.get(key);
    if (calls) calls.push(call);
    else callsByKey.set(key, [call]);
  }

  return (...args) => {
    const key = keyOf(...args);
    const known = callsByKey.get(key)?.find((call) => isSame(call.args, args));
    if (known) return known.result;
    const result = compute(...args);
    remember(key, { args, result });
    return result;
  };
}

function isSame(a: readonly unknown[], b: readonly unknown[]): boolean {
  return a.length === b.length && a.every((value, at) => Object.is(value, b[at]));
}
