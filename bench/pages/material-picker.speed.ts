import { openCall, openStep, press, startWork } from '../../e2e/running-line/working-day';
import { expect, test } from '../../e2e/trial';

const count = 3000;

test('the picker of a van with many materials', async ({ page, application, server }) => {
  test.slow();
  const { world } = server;
  for (let nr = 1000; nr < 1000 + count; nr++) {
    world.records.create('MaterialMaster', nr, { ID: `X ${nr}`, Name: `Part ${nr}`, GroupNr: (nr % 3) + 1 });
    world.records.create('MaterialStock', nr, { MaterialMasterNr: nr, Typ: 1, TypNr: 5, Quantity: 9 });
  }
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived', 'Next');
  for (const title of ['Services', 'Photos and documents'])
    await openStep(page, title).locator('oxel-button').filter({ hasText: 'Next' }).click();
  await expect(page.getByTestId('materialModalButton')).toBeVisible();

  const opening: number[] = [];
  const finding: number[] = [];
  for (let round = 1; round <= 4; round++) {
    opening.push(await page.evaluate(timeUntilRows));
    const field = page.locator('oxel-material-master-modal oxel-searchbar input');
    await field.fill('part 39');
    await expect(page.locator('oxel-material-master-modal oxel-material-item').first()).toContainText(
      'Part 39',
    );
    finding.push(await page.evaluate(timeUntilFound));
    await page.locator('oxel-material-master-modal oxel-button').filter({ hasText: 'OK' }).click();
    await expect(page.locator('oxel-material-master-modal')).toHaveCount(0);
  }
  const [open, find] = [opening, finding].map((times) => Math.round(Math.min(...times)));
  console.log(
    `The picker with ${count} materials: its rows are there after ${open} ms, a search takes ${find} ms`,
  );
});

/** Taps the button beside "Next", and waits for the first rows. */
async function timeUntilRows(): Promise<number> {
  const button = document.querySelector<HTMLElement>('[data-test-id=materialModalButton]')!;
  const start = performance.now();
  button.dispatchEvent(new CustomEvent('buttonClick'));
  while (!document.querySelector('oxel-material-master-modal oxel-material-item')) {
    await new Promise((resolve) => requestAnimationFrame(resolve));
  }
  return performance.now() - start;
}

/** Types on in the search, and tells how long the list takes to follow. */
async function timeUntilFound(): Promise<number> {
  const bar = document.querySelector<HTMLElement & { value: string }>(
    'oxel-material-master-modal oxel-searchbar',
  )!;
  const start = performance.now();
  bar.value = 'part 3999';
  const rows = () => document.querySelectorAll('oxel-material-master-modal oxel-material-item').length;
  while (rows() !== 1) await new Promise((resolve) => requestAnimationFrame(resolve));
  return performance.now() - start;
}
