const rounds = 15;
const roundMilliseconds = 20;

/** Runs both by turns, so that whatever else the machine does falls on both, and prints their ratio. */
export function compare(what: string, ours: () => unknown, library: string, theirs: () => unknown): void {
  const times = Array.from({ length: rounds }, () => ({ ours: timeOf(ours), theirs: timeOf(theirs) }));
  const ratio = median(times.map((round) => round.theirs / round.ours));
  const own = median(times.map((round) => round.ours));
  console.log(`${what}: ${ratio.toFixed(1)} times as fast as ${library} (${(own * 1000).toFixed(2)} µs)`);
}

/** Milliseconds a call. */
function timeOf(run: () => unknown): number {
  const start = performance.now();
  let calls = 0;
  let elapsed = 0;
  while (elapsed < roundMilliseconds) {
    for (let i = 0; i < 100; i++) run();
    calls += 100;
    elapsed = performance.now() - start;
  }
  return elapsed / calls;
}

export function median(numbers: readonly number[]): number {
  return [...numbers].sort((a, b) => a - b)[Math.floor(numbers.length / 2)];
}
