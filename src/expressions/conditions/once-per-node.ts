/** Computes once for each node: a workflow's trees are made once and walked for every row and change. */
export function oncePerNode<N extends object, R extends NonNullable<unknown>>(
  compute: (node: N) => R,
): (node: N) => R {
  const results = new WeakMap<N, R>();
  return (node) => {
    const known = results.get(node);
    if (known !== undefined) return known;
    const result = compute(node);
    results.set(node, result);
    return result;
  };
}
