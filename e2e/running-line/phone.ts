import type { BrowserContext, Page } from '@playwright/test';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test as trial } from '../trial';

/** A browser of its own, which can be ended and begun again and keeps what was stored, as a phone does. */
export interface Phone {
  /** Opens the application where it was left; without network only what the phone holds is there. */
  start(network: 'online' | 'offline'): Promise<Page>;
  setOffline(isOffline: boolean): Promise<void>;
  /** Ends the application without a word, as phones do when they need its memory. */
  kill(): Promise<void>;
}

export const test = trial.extend<{ phone: Phone }>({
  phone: async ({ playwright, application }, use) => {
    const storage = await mkdtemp(join(tmpdir(), 'oxel-phone-'));
    let context: BrowserContext | undefined;
    const phone: Phone = {
      async start(network) {
        context = await playwright.chromium.launchPersistentContext(storage, {
          offline: network === 'offline',
          serviceWorkers: 'allow',
        });
        const [page] = context.pages();
        await page.goto(application);
        if (network === 'online') await page.evaluate(untilKept);
        return page;
      },
      setOffline: async (isOffline) => context?.setOffline(isOffline),
      async kill() {
        const killed = context!.waitForEvent('close');
        const devTools = await context!.newCDPSession(context!.pages()[0]);
        // Nobody is left to answer.
        void devTools.send('Browser.crash').catch(() => undefined);
        await killed;
      },
    };
    await use(phone);
    await context?.close();
    await rm(storage, { recursive: true });
  },
});

/**
 * On a machine's own address the cache lets no file through before it has the whole application. On a busy machine that
 * takes longer than any trial waits for a screen.
 */
async function untilKept(): Promise<void> {
  const { serviceWorker } = navigator;
  if (!serviceWorker.controller)
    await new Promise((resolve) =>
      serviceWorker.addEventListener('controllerchange', resolve, { once: true }),
    );
  await fetch('manifest.webmanifest');
}

export { expect } from '@playwright/test';
