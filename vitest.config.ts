import { defineConfig } from 'vitest/config';

/** Read by `ng test`. Files share nothing, so none depends on which ran before it in the same worker. */
export default defineConfig({
  // A busy machine may take its time; what hangs is still found.
  test: { isolate: true, testTimeout: 30_000, hookTimeout: 30_000 },
});
