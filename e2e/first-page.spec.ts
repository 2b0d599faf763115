/*
 * Watches what the browser loads before anyone has logged in. One test collects errors and
 * requests to foreign hosts. The next lets the page set a mark once its fields are defined, and
 * transferredUntilUsable adds up the bytes of what was asked for before that mark. The last one
 * keeps the text of the scripts that arrive and searches it for the selectors that
 * componentsOfAreas reads from the sources.
 */
import type { Page } from '@playwright/test';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { brotliCompressSync } from 'node:zlib';
import { applicationFolder, expect, test } from './trial';

test('the first page shows without an error and asks no foreign host for anything', async ({
  page,
  application,
  complaints,
  foreignRequests,
}) => {
  await page.goto(application);

  await expect(page.getByTestId('loginButton')).toBeVisible();
  await page.waitForLoadState('networkidle');
  expect(foreignRequests).toEqual([]);
  expect(complaints).toEqual([]);
});

test.describe('whatever is built behind it', () => {
  test('the first page stays small', async ({ page, application }) => {
    // Has to be registered before `goto`: an init script runs in a new document ahead of the
    // page's own scripts, so the mark can't come too late.
    await page.addInitScript(() => {
      // The fields come last of what the page shows; what is loaded after them belongs to the pages behind it.
      void customElements.whenDefined('ion-input').then(() => performance.mark('usable'));
    });
    await page.goto(application);
    await expect(page.getByTestId('loginPassword').locator('input')).toBeVisible();
    // Fonts count whenever they were asked for, and a file still on its way has no timing entry
    // yet.
    await page.evaluate(() => document.fonts.ready);
    expect(await transferredUntilUsable(page)).toBeLessThanOrEqual(280_000);
  });

  test('an area of work is loaded when it is first opened', async ({ page, application }) => {
    const scripts: Promise<string>[] = [];
    page.on('response', (response) => {
      // A body that can't be read any more becomes an empty text; otherwise one rejection would
      // fail the `Promise.all` below.
      if (response.url().endsWith('.js')) scripts.push(response.text().catch(() => ''));
    });
    await page.goto(application);
    await expect(page.getByTestId('loginButton')).toBeVisible();
    await page.waitForLoadState('networkidle');

    const loaded = (await Promise.all(scripts)).join('\n');
    // Finds the selector only as a whole string in one of three kinds of quotes, not as a part of
    // a longer name.
    const isLoaded = (selector: string) => new RegExp(`["'\`]${selector}["'\`]`).test(loaded);
    // Shows that the search finds something at all: with no script collected, the two checks after
    // it would pass as well.
    expect(isLoaded('oxel-login')).toBe(true);
    expect(componentsOfAreas().filter(isLoaded)).toEqual([]);
    // A word of the language in which reports are written.
    expect(isLoaded('if-then-else expression')).toBe(false);
  });
});

/** In bytes, compressed as well as it can be: how much effort the trial's own server makes is another matter. */
async function transferredUntilUsable(page: Page): Promise<number> {
  const loaded = await page.evaluate(() => {
    // Without the mark there is no first entry, and taking it apart throws instead of giving a sum
    // that is too small.
    const { startTime: usable } = performance.getEntriesByName('usable')[0];
    const resources = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    const [document] = performance.getEntriesByType('navigation') as PerformanceResourceTiming[];
    // The browser sometimes asks for the page's symbol twice.
    const files = new Map([document, ...resources].map((file) => [file.name, file]));
    return [...files.values()]
      .filter(({ name, startTime }) => startTime < usable || name.endsWith('.woff2'))
      .map(({ name, transferSize, encodedBodySize, decodedBodySize }) => ({
        path: new URL(name).pathname,
        headers: transferSize - encodedBodySize,
        body: encodedBodySize,
        isCompressed: encodedBodySize < decodedBodySize,
      }));
  });
  return loaded.reduce((sum, { path, headers, body, isCompressed }) => {
    const file = join(applicationFolder, path.endsWith('/') ? 'index.html' : path);
    // Headers of 300 bytes and a file that Brotli brings down to 9,000 add 9,300. A body that was
    // sent as it is, with equal encoded and decoded sizes, counts unchanged.
    return sum + headers + (isCompressed ? brotliCompressSync(readFileSync(file)).length : body);
  }, 0);
}

function componentsOfAreas(): string[] {
  const folders = ['tasks', 'reports'].map((name) =>
    fileURLToPath(new URL(`../src/${name}`, import.meta.url)),
  );
  const files = folders.flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((file) => file.endsWith('.component.ts'))
      .map((file) => join(folder, file)),
  );
  // The first selector of each file; a file without one gives an empty list, which `flatMap`
  // drops.
  return files.flatMap((file) => /selector: '([\w-]+)'/.exec(readFileSync(file, 'utf8'))?.[1] ?? []);
}
