import { defineConfig } from '@playwright/test';
import { availableParallelism } from 'node:os';
import { findChromium } from '../scripts/chromium.mjs';

// The demo tours are those of today. A run that saw midnight would lose them half-way, so it goes where it is morning.
// Server and pages show the same time; the workers have it from here.
if (!process.env['TEST_WORKER_INDEX']) process.env['TZ'] = zoneOfMorning();

function zoneOfMorning(): string {
  const morning = 9;
  const ahead = ((morning - new Date().getUTCHours() + 35) % 24) - 11;
  // The names of these zones count the other way: what is ahead has a minus.
  return `Etc/GMT${ahead > 0 ? '-' : '+'}${Math.abs(ahead)}`;
}

/** A phone held upright; a trial that wants a tablet says so itself. */
export default defineConfig({
  testDir: '.',
  outputDir: '../test-results',
  // Long enough for a machine on which others work: only a trial that hangs comes to it.
  timeout: 360_000,
  expect: { timeout: 120_000 },
  // The other half serves them and compiles.
  workers: Math.max(3, Math.floor(availableParallelism() / 2)),
  forbidOnly: !!process.env['CI'],
  // A busy machine can hold up a page; what fails twice is no accident. The report names what needed a second try.
  retries: 1,
  reporter: 'list',
  use: {
    viewport: { width: 412, height: 915 },
    deviceScaleFactor: 2,
    hasTouch: true,
    testIdAttribute: 'data-test-id',
    // Fetching the whole application for each page anew is work for the others. Trials without network allow it.
    serviceWorkers: 'block',
    locale: 'en-GB',
    timezoneId: process.env['TZ'],
    // Pictures of each trial would take a quarter of the time.
    trace: { mode: 'retain-on-failure', screenshots: false },
    launchOptions: {
      executablePath: findChromium(),
      args: ['--no-sandbox'],
    },
  },
});
