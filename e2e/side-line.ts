import { expect, type Page } from '@playwright/test';

/** Opens a side line of the day by the side menu. */
export async function openSideLine(page: Page, name: string): Promise<void> {
  const menu = page.locator('oxel-side-menu');
  const entry = menu.getByText(name, { exact: true });
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await entry.click();
  await expect(menu).toBeHidden();
}
