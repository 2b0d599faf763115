import type { Browser } from '@playwright/test';
import { button } from '../../e2e/running-line/working-day';
import { configurationLink, enterPassword } from '../../e2e/technician';
import { expect, test } from '../../e2e/trial';
import type { StandInServer } from '../../server/start-server';

const rounds = 5;

/** By turns, since other work of this machine makes everything slower: only the best of some tries tells. */
test('the first login on a new device', async ({ browser, application, server }) => {
  test.slow();
  const times: Record<'allow' | 'block', number[]> = { allow: [], block: [] };
  for (let round = 0; round < rounds; round++) {
    for (const copy of ['allow', 'block'] as const)
      times[copy].push(await firstLogin(browser, application, server, copy));
  }
  console.log(
    `The first login on a new device: a screen after ${Math.min(...times.allow)} ms where the browser may keep the application for offline use, after ${Math.min(...times.block)} ms where it may not`,
  );
});

async function firstLogin(
  browser: Browser,
  application: string,
  server: StandInServer,
  serviceWorkers: 'allow' | 'block',
): Promise<number> {
  const page = await browser.newPage({ serviceWorkers });
  await page.goto(`${application}#${configurationLink(server)}`);
  await expect(page.getByTestId('loginButton')).toBeVisible();
  const start = performance.now();
  await enterPassword(page, 'demo');
  await button(page, 'Start work').waitFor();
  const shown = performance.now();
  await page.close();
  return Math.round(shown - start);
}
