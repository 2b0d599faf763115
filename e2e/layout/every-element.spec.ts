/*
 * Fills in a page that has a field of many kinds, a list of faults and a signature, and follows
 * the values to the summary on the next screen and to the server. The button at the end serves as
 * the gauge in between: it stays disabled until the signature, the last thing missing, is there.
 */
import type { Page } from '@playwright/test';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

/** Two strokes, as a finger draws them. */
async function sign(page: Page): Promise<void> {
  const pad = page.locator('oxel-signature-pad');
  // Scrolls the pad into view first, as the mouse moves below go to fixed points of the viewport.
  await pad.hover();
  const { x, y } = (await pad.boundingBox())!;
  for (const [from, to] of [
    [40, 120],
    [140, 240],
  ]) {
    // Each stroke rises and falls: the first goes from 40 over 80 to 120, with the height changing
    // from 110 to 30 and back to 120.
    await page.mouse.move(x + from, y + 110);
    await page.mouse.down();
    await page.mouse.move(x + (from + to) / 2, y + 30, { steps: 5 });
    await page.mouse.move(x + to, y + 120, { steps: 5 });
    await page.mouse.up();
  }
}

test('a page with every element is filled in, signed and handed on', async ({
  page,
  application,
  server,
  complaints,
}) => {
  await logIn(page, application, server);
  await page.getByTestId('rootProcessMenuButton').first().click();
  await page.locator('oxel-side-menu').getByText('Elements').click();
  const done = page.locator('oxel-button#done');

  await page.locator('#work textarea').fill('Seal replaced');
  // Typed key by key, as a person would; it isn't a number.
  await page.locator('#pressure input').pressSequentially('2-1');
  await expect(done).toHaveAttribute('disabled');
  await page.locator('#pressure input').fill('2.1');

  await page.getByTestId('add-button').click();
  const entry = page.locator('oxel-dynamic-form');
  const apply = entry.getByTestId('apply-button');
  await expect(apply).toHaveAttribute('disabled');
  await entry.locator('#component').click();
  await page.getByRole('radio', { name: 'Pressure gauge' }).click();
  await entry.locator('#fault textarea').fill('Sticks below 1 bar');
  await apply.click();
  await expect(entry).toHaveCount(0);
  await expect(page.getByTestId('faults')).toContainText('Sticks below 1 bar');

  // Everything but the signature is filled in by now.
  await expect(done).toHaveAttribute('disabled');
  await sign(page);
  await done.click();
  await expect(laidOutText(page, 'Pressure: 2.1')).toBeVisible();
  await expect(laidOutText(page, 'Faults: 1')).toBeVisible();
  // The pair `-1;-1;` parts the strokes, so `40;110;-1;-1;140;110;` matches, while a single stroke
  // doesn't.
  await expect(laidOutText(page, /Signature: (\d+;)+-1;-1;(\d+;)+$/)).toBeVisible();
  // The request may still be on its way when the summary shows.
  await expect
    .poll(() => server.world.received.all.filter(({ service }) => service === 'AddAttachment').length)
    .toBe(1);
  expect(complaints).toEqual([]);
});
