import type { BrowserContext, Page } from '@playwright/test';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { loseNetwork, untilKept } from '../technician';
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
        return page;
      },
      setOffline: (isOffline) => (isOffline ? loseNetwork(context!.pages()[0]) : context!.setOffline(false)),
      async kill() {
        const [page] = context!.pages();
        // The next start may be one without network.
        await untilKept(page);
        const killed = context!.waitForEvent('close');
        const devTools = await context!.newCDPSession(page);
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

export { expect } from '@playwright/test';
