import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { findChromium } from '../../scripts/chromium.mjs';
import { serveFolder } from '../../scripts/static-server.mjs';
import { buildPage } from '../build-page';

const entries = 500;
const rounds = 15;

const folder = mkdtempSync(join(tmpdir(), 'components-bench-'));
const server = await serveFolder(buildPage('bench/components/page', folder));
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] });
try {
  const page = await browser.newPage();
  await page.goto(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
  await page.waitForFunction(() => 'layOutCalendar' in window);
  const times: number[] = [];
  for (let round = 0; round < rounds; round++) {
    times.push(await page.evaluate((count) => window.layOutCalendar(count), entries));
  }
  const [fastest, , , , , , , median] = times.sort((a, b) => a - b);
  console.log(
    `Laying out ${entries} entries of a week: ${median.toFixed(0)} ms, ${fastest.toFixed(0)} ms at best`,
  );
} finally {
  await browser.close();
  server.close();
  rmSync(folder, { recursive: true });
}
