/*
 * Compares the application's database with bare IndexedDB work, in pairs of runs on two pages of
 * one browser context. Both pages have the same origin and so share one database: what the first
 * page fills in, the other reads. Loading is measured first, on pages opened anew for each round;
 * merging follows on the pages left open. The pairs end up as one printed line for each kind of
 * work.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { findChromium } from '../../scripts/chromium.mjs';
import { serveFolder } from '../../scripts/static-server.mjs';
import { median } from '../compare';
import { buildStoragePage, openStoragePage } from './build-page';
import type { Timing } from './page/main';

const stored = 20_000;
const received = 5_000;
const rounds = 15;

/** Loading and merging in a real browser, each beside the bare work on the same rows. */
const folder = mkdtempSync(join(tmpdir(), 'storage-bench-'));
const server = await serveFolder(buildStoragePage(folder));
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] });
try {
  const context = await browser.newContext();
  const page = await context.newPage();
  // A page of its own: ours would have to clear away what the bare work leaves behind.
  const barePage = await context.newPage();
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  await openStoragePage(page, address);
  // Fills the shared database once, before the second page is opened and anything is timed.
  await page.evaluate((count) => window.bench.fill(count), stored);
  await openStoragePage(barePage, address);

  const loads: Comparison[] = [];
  for (let round = 0; round < rounds; round++) {
    // A new page has an empty store, and code that has not run yet: both start anew.
    await openStoragePage(page, address);
    await openStoragePage(barePage, address);
    // The two runs follow one another and never overlap, so they don't compete for the processor
    // or the database.
    const bare = await barePage.evaluate(() => window.bench.loadBare());
    loads.push({ ours: await page.evaluate(() => window.bench.load()), bare });
  }
  // Counts what the last round loaded, as the page has not been opened anew since.
  const count = await page.evaluate(() => window.bench.countInStore());
  print(`Loading ${count} records into the store`, loads, 'reading, decrypting and parsing their rows');

  const merges: Comparison[] = [];
  for (let round = 0; round < rounds; round++) {
    // Each round sends the same records, numbered from 1 within their type. All of them are stored
    // already, so merging replaces rows and the database doesn't grow.
    const bare = await barePage.evaluate((count) => window.bench.mergeBare(count), received);
    merges.push({ ours: await page.evaluate((count) => window.bench.merge(count), received), bare });
  }
  print(`Merging an answer of ${received} records`, merges, 'parsing, encrypting and writing them');
} finally {
  // Runs after a failure too, so that no browser, server or folder is left behind.
  await browser.close();
  server.close();
  rmSync(folder, { recursive: true });
}

interface Comparison {
  readonly ours: Timing;
  readonly bare: Timing;
}

function print(what: string, comparisons: readonly Comparison[], bareWork: string): void {
  // The median of the ratios, not the ratio of the medians: a slow spell of the machine mostly
  // hits both runs of a pair. 300 ms beside 200 ms gives 1.50.
  const ratio = median(comparisons.map(({ ours, bare }) => ours.total / bare.total));
  const ours = median(comparisons.map((comparison) => comparison.ours.total));
  // The worst round counts here, since a median would hide a single long block.
  const block = Math.max(...comparisons.map((comparison) => comparison.ours.longestBlock));
  console.log(
    `${what}: ${ratio.toFixed(2)} times the time of ${bareWork} (${ours.toFixed(0)} ms), ` +
      `the page held up for ${block.toFixed(0)} ms at most`,
  );
}
