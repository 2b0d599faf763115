import type { Page } from '@playwright/test';

/** Makes the page run as on a processor that is so many times slower. Its workers keep their speed. */
export async function slowDown(page: Page, times: number): Promise<void> {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: times });
}
