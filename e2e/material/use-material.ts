import { expect, type Page } from '@playwright/test';

/** Books one piece of cable on the screen of the material used. */
export async function useMaterial(page: Page): Promise<void> {
  await page.getByTestId('materialModalButton').click();
  const picker = page.locator('oxel-material-master-modal');
  await picker.locator('oxel-searchbar input').fill('cable');
  const field = picker
    .locator('oxel-material-item')
    .filter({ hasText: 'Cable' })
    .locator('oxel-amount input');
  await field.fill('1');
  await field.press('Enter');
  await picker.getByRole('button', { name: 'OK' }).press('Enter');
  await expect(picker).toHaveCount(0);
}
