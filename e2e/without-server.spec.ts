import type { Page } from '@playwright/test';
import type { AddressInfo } from 'node:net';
import { basename, dirname } from 'node:path';
import { serveFolder } from '../scripts/static-server.mjs';
import { configurationLink } from './technician';
import { applicationFolder, expect, test } from './trial';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

test('what was opened once starts without any network, in its language, also below another address', async ({
  page,
  server: behind,
  complaints,
}) => {
  const server = await serveFolder(dirname(applicationFolder));
  const { port } = server.address() as AddressInfo;
  const address = `http://127.0.0.1:${port}/${basename(applicationFolder)}/`;
  await page.goto(`${address}#${configurationLink(behind, 'R17', 'sr')}`);
  const login = page.getByRole('button', { name: 'Prijava', exact: true });
  await expect(login).toBeVisible();
  await expect.poll(() => isKeptOnDevice(page)).toBe(true);

  // A browser that plays offline still lets its service worker through: only a server that is gone can't be asked.
  server.closeAllConnections();
  await new Promise((resolve) => server.close(resolve));
  await page.goto('about:blank');
  await page.goto(address);
  await expect(login).toBeVisible();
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
