import type { Page } from '@playwright/test';
import type { AddressInfo } from 'node:net';
import { basename, dirname } from 'node:path';
import { serveFolder } from '../scripts/static-server.mjs';
import { applicationFolder, expect, test } from './trial';

test('what was opened once starts without any network, with all its texts, also below another address', async ({
  page,
  complaints,
}) => {
  const server = await serveFolder(dirname(applicationFolder));
  const { port } = server.address() as AddressInfo;
  const address = `http://127.0.0.1:${port}/${basename(applicationFolder)}/`;
  await page.goto(address);
  await expect.poll(() => isKeptOnDevice(page)).toBe(true);

  // A browser that plays offline still lets its service worker through: only a server that is gone can't be asked.
  server.closeAllConnections();
  await new Promise((resolve) => server.close(resolve));
  await page.goto('about:blank');
  await page.goto(address);
  await expect(page.getByRole('button', { name: 'Login', exact: true })).toBeVisible();
  expect(page.url()).toBe(`${address}#/login`);
  expect(complaints).toEqual([]);
});

function isKeptOnDevice(page: Page): Promise<boolean> {
  return page.evaluate(async () => {
    const { assetGroups } = await (await fetch('ngsw.json')).json();
    const files = assetGroups.flatMap(({ urls }: { urls: string[] }) => urls);
    const kept = await Promise.all(files.map((file: string) => caches.match(file)));
    return kept.every(Boolean);
  });
}
