import { button, press, startWork } from './running-line/working-day';
import { openSideLine } from './side-line';
import { expect, test } from './trial';

test('a material is ticked by its name, and the phone’s own button leaves its order like the arrow does', async ({
  page,
  application,
  server,
}) => {
  // Where the kit listens to that button.
  await page.addInitScript(() => Object.assign(window, { cordova: {} }));
  const goBack = () => page.evaluate(() => void document.dispatchEvent(new Event('backbutton')));
  await startWork(page, application, server);
  await openSideLine(page, 'Material');
  // The box lies over the whole row.
  await page.locator('oxel-material-item').filter({ hasText: 'B seal 56 × 42 × 2' }).click();
  await expect(page.getByRole('checkbox', { name: 'B seal 56 × 42 × 2' })).toBeChecked();

  await press(page, 'Actions');
  await page.getByRole('button', { name: 'For my van' }).click();
  await expect(button(page, 'New order')).toBeVisible();
  await goBack();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  await expect(button(page, 'New order')).toHaveCount(0);
});
