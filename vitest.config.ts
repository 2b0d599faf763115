import { defineConfig } from 'vitest/config';

/** Read by `ng test`. Files share nothing, so none depends on which ran before it in the same worker. */
export default defineConfig({ test: { isolate: true } });
