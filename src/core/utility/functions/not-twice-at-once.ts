/**
 * Runs a task unless the same one is under way: gloves tap twice, and a busy phone shows late what the first tap has done.
 * What is the same, a name tells.
 */
export function notTwiceAtOnce(): (task: () => Promise<unknown>, name?: string) => Promise<void> {
  const underWay = new Set<string>();
  return async (task, name = '') => {
    if (underWay.has(name)) return;
    underWay.add(name);
    try {
      await task();
    } finally {
      underWay.delete(name);
    }
  };
}
