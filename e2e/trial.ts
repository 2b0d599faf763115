import { test as base, type Page } from '@playwright/test';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { serveFolder } from '../scripts/static-server.mjs';
import { type StandInServer, startServer } from '../server/start-server';

/** Where `npm run build` leaves the application; another build can be tried beside it. */
export const applicationFolder =
  process.env['APPLICATION_FOLDER'] ?? fileURLToPath(new URL('../dist', import.meta.url));

interface Trial {
  /** The server behind the application, a new one for each trial. */
  server: StandInServer;
  /** Complaints of the page: a trial ends badly when the console held an error that it did not expect. */
  complaints: string[];
  /** Everything asked of others than the place that the application came from. */
  foreignRequests: string[];
}

interface Worker {
  /** Address of the built application. */
  application: string;
}

export const test = base.extend<Trial, Worker>({
  application: [
    async ({}, use) => {
      const server = await serveFolder(applicationFolder);
      await use(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
      server.close();
    },
    { scope: 'worker' },
  ],
  server: async ({}, use) => {
    const server = await startServer();
    await use(server);
    await server.close();
  },
  complaints: async ({ page }, use) => {
    const complaints = watchConsole(page);
    await use(complaints);
  },
  foreignRequests: async ({ page, application }, use) => {
    const requests: string[] = [];
    page.on('request', (request) => {
      if (!request.url().startsWith(application) && !/^(data|blob):/.test(request.url()))
        requests.push(request.url());
    });
    await use(requests);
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
