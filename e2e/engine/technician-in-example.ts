import type { Locator, Page } from '@playwright/test';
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
  server.world.reset();
  serveWorkflow(server, document);
  await logIn(page, application, server);
}

export function callCard(page: Page): Locator {
  return page.getByText('Hallenbad Lindhofen');
}

/** The buttons at the foot finish the screen above them. */
export function button(page: Page, name: string): Locator {
  return page.locator('oxel-footer oxel-button').filter({ hasText: name });
}

/** As a finger in a thick glove does it: the later taps follow when the next screen is there already. */
export async function tapOften(page: Page, target: Locator): Promise<void> {
  await target.click({ trial: true });
  const { x, y, width, height } = (await target.boundingBox())!;
  for (let tap = 0; tap < 4; tap++) {
    await page.touchscreen.tap(x + width / 2, y + height / 2);
    await page.waitForTimeout(150);
  }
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
