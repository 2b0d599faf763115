import type { Page } from '@playwright/test';

/** Without a finger: a setting may lie below the entry, and a tap there would pass for the second of a double tap. */
export async function openSettings(page: Page): Promise<void> {
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  const entry = page.getByTestId('sideMenuComponentSettings');
  await entry.click({ trial: true });
  await entry.dispatchEvent('click');
}

/**
 * Without a finger, as before.
 *
 * @param setting the test id of its field
 */
export async function choose(page: Page, setting: string, option: string): Promise<void> {
  await page.getByTestId(setting).click();
  await page.getByRole('radio', { name: option }).dispatchEvent('click');
}
