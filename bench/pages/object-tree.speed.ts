/*
 * Measures in a real browser how long a tree of 2000 objects takes to open. The test fills the
 * server before work starts, then opens and closes the tree round after round on one page. The
 * clock runs inside the page: a click listener starts it, and a promise on the window carries the
 * result back to the test.
 */
import { openCall, press, startWork } from '../../e2e/running-line/working-day';
import { expect, test } from '../../e2e/trial';
import type { StandInServer } from '../../server/start-server';

const objects = 2000;
/**
 * The destructuring after the loop takes the fourth of the sorted times as the median, which holds
 * for seven rounds.
 */
const rounds = 7;

/** From the tap in the menu until the first objects can be read. */
test('the equipment of a large customer', async ({ page, application, server }) => {
  test.slow();
  putObjects(server);
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  const times: number[] = [];
  for (let round = 0; round < rounds; round++) {
    await page.locator('oxel-process-header oxel-button').first().click();
    const entry = page.locator('oxel-side-menu').getByText('Equipment');
    await expect(entry).toBeVisible();
    // This has to come before the click, or the listener misses it. The promise stays pending
    // until a label is visible, and the test awaits it afterwards.
    await page.evaluate(noteOpening);
    await entry.click();
    times.push(await page.evaluate(() => window.treeOpenedAfter));
    await press(page, 'Close');
    await expect(page.locator('oxel-object-tree')).toBeHidden();
  }
  const [fastest, , , median] = times.map(Math.round).sort((a, b) => a - b);
  console.log(`A tree of ${objects} objects opens within ${median} ms, ${fastest} ms at best`);
});

declare global {
  interface Window {
    treeOpenedAfter: Promise<number>;
  }
}

function noteOpening(): void {
  window.treeOpenedAfter = new Promise((resolve) => {
    const watch = (since: number) => {
      const label = document.querySelector('oxel-object-tree .oxel-tree-label');
      if (label?.checkVisibility()) resolve(performance.now() - since);
      else requestAnimationFrame(() => watch(since));
    };
    document.addEventListener('click', () => watch(performance.now()), { capture: true, once: true });
  });
}

/** Each has up to four parts. */
function putObjects({ world: { records } }: StandInServer): void {
  const guidOf = (nr: number) => `5a0c3f0e-0009-4c1d-9d0e-${String(nr).padStart(12, '0')}`;
  // Objects 1 to 4 are roots. From 5 on, a quarter of the number, rounded down, is the parent: 8
  // to 11 hang under object 2.
  for (let nr = 1; nr <= objects; nr++) {
    records.put('Object', {
      Nr: 1000 + nr,
      Id: `Object ${nr}`,
      GUID: guidOf(nr),
      ParentGUID: nr > 4 ? guidOf(Math.floor(nr / 4)) : null,
      CustomerNr: 2,
    });
  }
}
