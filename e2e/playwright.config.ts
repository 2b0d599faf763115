import { defineConfig } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';

/** The stand-in server's tours are those of today: its clock must show the day that the pages show. */
process.env['TZ'] = 'Europe/Berlin';

/** A phone held upright; a trial that wants a tablet says so itself. */
export default defineConfig({
  testDir: '.',
  outputDir: '../test-results',
  // Long enough for a machine on which others work: only a trial that hangs comes to it.
  timeout: 240_000,
  expect: { timeout: 60_000 },
  workers: 3,
  forbidOnly: !!process.env['CI'],
  // A busy machine can hold up a page; what fails twice is no accident. The report names what needed a second try.
  retries: process.env['CI'] ? 1 : 0,
  reporter: 'list',
  use: {
    viewport: { width: 412, height: 915 },
    deviceScaleFactor: 2,
    hasTouch: true,
    testIdAttribute: 'data-test-id',
    // Fetching the whole application for each page anew takes longer than most trials. Those without network allow it.
    serviceWorkers: 'block',
    locale: 'en-GB',
    timezoneId: 'Europe/Berlin',
    trace: 'retain-on-failure',
    launchOptions: {
      executablePath: process.env['CHROMIUM'] ?? findChromium(),
      args: ['--no-sandbox'],
    },
  },
});
