import { expect, type Locator, type Page } from '@playwright/test';
import example from '../../server/demo/workflow/example.json' with { type: 'json' };
import type { StandInServer } from '../../server/start-server';
import { serveWorkflow } from '../serve-workflow';
import { logIn } from '../technician';

/** Logs a technician in to the small example workflow, whose first screen is the list of calls. */
export async function logInToExample(
  page: Page,
  application: string,
  server: StandInServer,
  document: object = example,
): Promise<void> {
  serveWorkflow(server, document);
  await logIn(page, application, server);
}

export function callCard(page: Page): Locator {
  return page.getByText('Hallenbad Lindhofen');
}

/** The buttons at the foot finish the screen above them. */
export function button(page: Page, name: string): Locator {
  return page.locator('oxel-footer oxel-button').filter({ hasText: name }).locator('button');
}

/**
 * As a finger in a thick glove does it on a slow phone: the page gets to the later taps when it shows the next screen
 * already and listens again.
 */
export async function tapOften(page: Page, target: Locator, next: Locator): Promise<void> {
  await target.click({ trial: true });
  const { x, y, width, height } = (await target.boundingBox())!;
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
  const devTools = await page.context().newCDPSession(page);
  const begin = Date.now() / 1000;
  for (const after of [0, 0.15, 0.3, 0.45]) {
    const timestamp = begin + after;
    await devTools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp });
    await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp });
    await expect(next).toBeVisible();
    await target.click({ trial: true });
  }
  // Whoever goes on at once hasn't read the new screen.
  await page.waitForTimeout(1000 * (begin + 0.75) - Date.now());
}

/** Leaves the application, and comes back when some time has passed. */
export async function reopenAfter(page: Page, milliseconds: number, application: string): Promise<void> {
  await page.goto('about:blank');
  await page.clock.install({ time: Date.now() + milliseconds });
  await page.goto(application);
}

/** The daily log as the browser keeps it. */
export function readLog(page: Page): Promise<string> {
  return page.evaluate(async () => {
    const settled = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const disc = await settled(indexedDB.open('Disc'));
    const files = await settled<{ content?: string }[]>(
      disc.transaction('FileStorage').objectStore('FileStorage').getAll(),
    );
    disc.close();
    return files.map(({ content = '' }) => content).join('\n');
  });
}
