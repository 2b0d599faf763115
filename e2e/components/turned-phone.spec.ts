/*
 * Turns the screen from landscape to upright while a popover is open and checks what becomes of
 * it: a menu goes away, whereas a question that needs an answer stays in full view.
 */
import { expect, test } from './gallery';

test.use({ viewport: { width: 915, height: 412 } });

const upright = { width: 412, height: 915 };

test('a menu that would lie beyond the screen closes', async ({ page, gallery }) => {
  await gallery.enter('Tables');
  await page.locator('#few-records').getByRole('button', { name: 'Edit, Delete' }).first().click();
  const menu = page.getByRole('dialog', { name: 'Edit, Delete' });
  await expect(menu).toBeVisible();
  // The width shrinks from 915 to 412, which leaves a menu further to the right without a place.
  await page.setViewportSize(upright);
  await expect(menu).toHaveCount(0);
});

test('what has to be answered stays in the middle', async ({ page, gallery }) => {
  await gallery.enter('Kit');
  await page.locator('#countdown').click();
  const answer = page.locator('ion-popover').getByText('Do not send');
  await expect(answer).toBeInViewport({ ratio: 1 });
  await page.setViewportSize(upright);
  await expect(answer).toBeInViewport({ ratio: 1 });
});
