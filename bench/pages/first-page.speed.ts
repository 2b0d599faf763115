import { slowDown } from './slow-down';
import { expect, test } from '../../e2e/trial';

test.use({ serviceWorkers: 'block' });

test('the first page', async ({ page, application }) => {
  await slowDown(page, 4);
  await page.addInitScript(() => {
    // The fields come last of what the page shows; what is loaded after them belongs to the pages behind it.
    void customElements.whenDefined('ion-input').then(() => performance.mark('usable'));
  });
  await page.goto(application);
  await expect(page.getByTestId('loginPassword').locator('input')).toBeVisible();
  await page.evaluate(() => document.fonts.ready);

  const [painted, usable] = await page.evaluate(() =>
    ['first-contentful-paint', 'usable'].map((mark) =>
      Math.round(performance.getEntriesByName(mark)[0].startTime),
    ),
  );
  console.log(
    `The first page: painted after ${painted} ms, usable after ${usable} ms on a processor slowed 4 times`,
  );
});
