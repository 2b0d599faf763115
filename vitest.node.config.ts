import { defineConfig } from 'vitest/config';

/** What runs in Node.js alone: the stand-in server and the checks of the catalogues. */
export default defineConfig({
  test: {
    globals: true,
    testTimeout: 30_000,
    environment: 'node',
    include: [
      'server/**/*.spec.ts',
      'i18n/**/*.spec.ts',
      'scripts/**/*.spec.ts',
      'components/src/**/*.spec.ts',
    ],
  },
});
