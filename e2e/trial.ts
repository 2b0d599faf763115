import { test as base, type Page } from '@playwright/test';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { serveFolder } from '../scripts/static-server.mjs';

interface Trial {
  /** Complaints of the page: a trial ends badly when the console held an error that it did not expect. */
  complaints: string[];
}

interface Worker {
  /** Address of the built application. */
  application: string;
}

export const test = base.extend<Trial, Worker>({
  application: [
    async ({}, use) => {
      const server = await serveFolder(fileURLToPath(new URL('../dist', import.meta.url)));
      await use(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
      server.close();
    },
    { scope: 'worker' },
  ],
  complaints: async ({ page }, use) => {
    const complaints = watchConsole(page);
    await use(complaints);
  },
});

export { expect } from '@playwright/test';

function watchConsole(page: Page): string[] {
  const complaints: string[] = [];
  page.on('console', (message) => {
    if (message.type() === 'error') complaints.push(message.text());
  });
  page.on('pageerror', (error) => complaints.push(String(error)));
  return complaints;
}
