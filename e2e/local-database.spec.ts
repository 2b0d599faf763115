import type { AddressInfo } from 'node:net';
import { buildStoragePage, openStoragePage } from '../bench/storage/build-page';
import { serveFolder } from '../scripts/static-server.mjs';
import { expect, test } from './trial';

test('the database keeps records to itself, and all but a damaged one over a restart', async ({
  page,
}, testInfo) => {
  const server = await serveFolder(buildStoragePage(testInfo.outputPath('page')));
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  const restart = async () => {
    await openStoragePage(page, address);
    await page.evaluate(() => window.bench.load());
    return page.evaluate(() => window.bench.countInStore());
  };
  const write = async () => {
    await page.evaluate(() => window.bench.fill(40));
    return page.evaluate(() => window.bench.readBytes('Customer'));
  };

  await openStoragePage(page, address);
  const [first, second] = [await write(), await write()];
  expect(first).toHaveLength(8);
  for (const [at, { data, iv }] of first.entries()) {
    expect(Buffer.from(data).toString()).not.toContain('Customer');
    expect(second[at].data).not.toEqual(data);
    expect(second[at].iv).not.toEqual(iv);
  }
  await expect(page.evaluate(() => window.bench.exportKey())).rejects.toThrow('not extractable');

  const held = await restart();
  await page.evaluate(() => window.bench.damageRow('Customer', 3));
  expect(await restart()).toBe(held - 1);
  server.close();
});
