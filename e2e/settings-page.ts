import type { Page } from '@playwright/test';

export async function openSettings(page: Page): Promise<void> {
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('sideMenuComponentSettings').click();
}

/**
 * Without a finger: the next setting may lie below the option, and a tap there would pass for the second of a double tap.
 *
 * @param setting the test id of its field
 */
export async function choose(page: Page, setting: string, option: string): Promise<void> {
  await page.getByTestId(setting).click();
  await page.getByRole('radio', { name: option }).dispatchEvent('click');
}
