import type { Page } from '@playwright/test';
import { readFileSync } from 'node:fs';
import type { RequestListener, Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { basename, dirname } from 'node:path';
import { serveFolder } from '../scripts/static-server.mjs';
import { callCard, press } from './running-line/working-day';
import { configurationLink, enterPassword, untilKept } from './technician';
import { applicationFolder, expect, test } from './trial';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

test('the first screens wait for no copy of the application, which then starts without network, in its language, also on a full device', async ({
  page,
  context,
  server: behind,
  complaints,
}) => {
  const server = await serveFolder(dirname(applicationFolder));
  const { port } = server.address() as AddressInfo;
  // Where the cache lets nothing through before it holds every file.
  const address = `http://127.0.0.1:${port}/${basename(applicationFolder)}/`;
  const letCopyGoOn = holdUpCopy(server);
  await page.goto(`${address}#${configurationLink(behind, 'R17', 'sr')}`);
  await enterPassword(page, 'demo');
  await press(page, 'Start work');
  const call = callCard(page, 'Hallenbad Lindhofen');
  await expect(call).toBeVisible();
  letCopyGoOn();
  await expect.poll(() => isKeptOnDevice(page)).toBe(true);

  const devTools = await context.newCDPSession(page);
  await devTools.send('Storage.overrideQuotaForOrigin', { origin: new URL(address).origin, quotaSize: 1 });
  // A browser that plays offline still lets its service worker through: only a server that is gone can't be asked.
  server.closeAllConnections();
  await new Promise((resolve) => server.close(resolve));
  await page.goto('about:blank');
  await page.goto(address);
  await expect(call).toBeVisible();
  await expect(page.getByText('Ruta', { exact: true })).toBeVisible();
  expect(page.url()).toBe(`${address}#/root-process`);
  expect(complaints).toEqual([]);
});

test('a new version that does not get through leaves the technician the one before, with and without network', async ({
  page,
  server: behind,
}) => {
  const server = await serveFolder(applicationFolder);
  const { port } = server.address() as AddressInfo;
  const address = `http://127.0.0.1:${port}/`;
  await page.goto(`${address}#${configurationLink(behind)}`);
  await enterPassword(page, 'demo');
  await press(page, 'Start work');
  await untilKept(page);

  cutOffNewVersion(server);
  await page.reload();
  const stateOfCache = () => page.evaluate(async () => (await fetch('ngsw/state')).text());
  await expect.poll(stateOfCache).toContain('Degraded');
  await page.reload();
  const call = callCard(page, 'Hallenbad Lindhofen');
  await expect(call).toBeVisible();
  server.closeAllConnections();
  await new Promise((resolve) => server.close(resolve));
  await page.reload();
  await expect(call).toBeVisible();
});

/** From now on there is a new version, whose page is the only file that has changed and never arrives. */
function cutOffNewVersion(server: Server): void {
  const [answer] = server.listeners('request') as RequestListener[];
  const manifest = JSON.parse(readFileSync(`${applicationFolder}/ngsw.json`, 'utf8'));
  manifest.hashTable[manifest.index] = 'new';
  server.off('request', answer).on('request', (request, response) => {
    if (request.url?.startsWith('/ngsw.json')) response.end(JSON.stringify(manifest));
    else if (request.url?.startsWith('/index.html') || request.url === '/') response.destroy();
    else answer(request, response);
  });
}

/** Leaves the files that the cache asks for, beside its own, without an answer until the result is called. */
function holdUpCopy(server: Server): () => void {
  const [answer] = server.listeners('request') as RequestListener[];
  let letGo = () => {};
  const turn = new Promise<void>((resolve) => (letGo = resolve));
  const answerInTurn: RequestListener = async (request, response) => {
    const isOfCopy = request.headers.referer?.endsWith('/sw.js') && !request.url?.includes('/ngsw');
    if (isOfCopy) await turn;
    answer(request, response);
  };
  server.off('request', answer).on('request', answerInTurn);
  return letGo;
}

function isKeptOnDevice(page: Page): Promise<boolean> {
  return page.evaluate(async () => {
    const { assetGroups } = await (await fetch('ngsw.json')).json();
    const files = assetGroups.flatMap(({ urls }: { urls: string[] }) => urls);
    const kept = await Promise.all(files.map((file: string) => caches.match(file)));
    return kept.every(Boolean);
  });
}
