import { slowDown } from './slow-down';
import { expect, test } from './trial';

// A trace is work for the page, too.
test.use({ serviceWorkers: 'block', trace: 'off' });

test('the first page is small and quick', async ({ page, application }) => {
  await slowDown(page, 4);
  await page.addInitScript(() => {
    // The fields come last of what the page shows; what is loaded after them belongs to the pages behind it.
    void customElements.whenDefined('ion-input').then(() => performance.mark('usable'));
  });
  await page.goto(application);
  await expect(page.getByTestId('loginPassword').locator('input')).toBeVisible();
  await page.evaluate(() => document.fonts.ready);

  const { transferred, painted, usable } = await page.evaluate(() => {
    const { startTime: usable } = performance.getEntriesByName('usable')[0];
    const loaded = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    const [document] = performance.getEntriesByType('navigation') as PerformanceResourceTiming[];
    const ofPage = [document, ...loaded].filter(
      ({ name, startTime }) => startTime < usable || name.endsWith('.woff2'),
    );
    return {
      transferred: ofPage.reduce((sum, { transferSize }) => sum + transferSize, 0),
      painted: performance.getEntriesByName('first-contentful-paint')[0].startTime,
      usable,
    };
  });
  console.log(
    `The first page: ${Math.round(transferred / 1000)} kB; painted after ${Math.round(painted)} ms, usable after ${Math.round(usable)} ms on a processor slowed 4 times`,
  );
  expect(transferred).toBeLessThanOrEqual(300_000);
  expect(painted).toBeLessThan(1500);
});
