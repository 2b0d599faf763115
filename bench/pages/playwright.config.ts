import { defineConfig } from '@playwright/test';
import trials from '../../e2e/playwright.config';

/** One after the other, since each would slow the others down. */
export default defineConfig({
  ...trials,
  testDir: '.',
  testMatch: '*.speed.ts',
  outputDir: '../../test-results',
  workers: 1,
  retries: 0,
  // A trace is work for the page, too.
  use: { ...trials.use, trace: 'off' },
});
