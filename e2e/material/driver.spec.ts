import { rmSync } from 'node:fs';
import { dirname } from 'node:path';
import type { Page } from '@playwright/test';
import { cameraShowing, filmOfQrCode } from '../camera-picture';
import { button, callCard, press } from '../running-line/working-day';
import { expect, test } from '../trial';
import {
  article,
  bakery,
  cancelAll,
  careHome,
  choose,
  leave,
  loads,
  openStop,
  sendIncomplete,
  startDriving,
  swimmingPool,
  tick,
  toast,
  total,
  unload,
} from './driver';

/** The milk for the first customer lies before the camera all day. */
const milk = 'LH-8836-2301';
const film = filmOfQrCode(milk, 6);
const upright = { width: 412, height: 915 };

test.use({ launchOptions: cameraShowing(film) });
test.afterAll(() => rmSync(dirname(film), { recursive: true }));

test('a driver loads in order, delivers, is paid and picks up', async ({ page, application, server }) => {
  test.slow();
  await startDriving(page, application, server);

  await test.step('the last delivery goes onto the truck first', async () => {
    // A glove taps twice: that is not the answer to the warning.
    await button(page, 'Send').dblclick();
    await press(page, 'Cancel');
    await useCamera(page);
    await expect(toast(page, 'Package was skipped')).toHaveClass(/danger/);
    await useHands(page);
    await tick(page, swimmingPool).click();
    await useCamera(page);
    await expect(tick(page, milk)).toBeChecked();
    await useHands(page);
    await tick(page, careHome).click();
    await tick(page, 'Yoghurt').click();
    await sendIncomplete(page);
  });

  await test.step('what was missing at the depot is not expected at the customer', async () => {
    await openStop(page, careHome);
    await press(page, 'Arrived');
    await press(page, 'Scan');
    await expect(toast(page, `${milk}: Unloaded`)).toBeVisible();
    // The keyboard leaves room for the buttons, too.
    await page.setViewportSize({ width: 360, height: 340 });
    await expect(page.locator('#skipPackageButton')).toBeInViewport({ ratio: 1 });
    await page.setViewportSize(upright);
    // Two packages end like this.
    await unload(page, '2271');
    await unload(page, '6-2271', 'LH-8836-2271');
    await page.reload();
    await press(page, 'Scan');
    await unload(page, '1-2271', 'LH-8841-2271');
    for (const code of ['2288', '2264', '2257', '2240', '2233']) await unload(page, code, `LH-8836-${code}`);
    // The package before it may still be sliding away.
    await expect(page.getByText('Bitte die PID scannen').last()).toBeVisible();
    await page.getByTestId('packageMissing').click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect(page.locator('oxel-package-scan')).toHaveCount(0);
    await leave(page, 'Unload');
    await expect(tick(page, milk)).toBeChecked();
    await expect(tick(page, 'Yoghurt')).toHaveCount(0);
    await expect(tick(page, 'napkins')).not.toBeChecked();
    await sendIncomplete(page);
  });

  await test.step('what turns up after all is charged and reported', async () => {
    await expect(total(page, 'Articles')).toContainText('€138.83');
    await expect(article(page, 'napkins')).toHaveCount(0);
    const steps = page.locator('oxel-stepper:visible button.step');
    await steps.nth(2).click();
    await tick(page, 'napkins').click();
    await steps.nth(3).click();
    await expect(total(page, 'Articles')).toContainText('€145.03');
  });

  await test.step('the bill follows what the customer keeps and gives back', async () => {
    // A row is drawn once it comes near the screen, and on a low one this row lies too far below.
    await expect(article(page, 'Milk')).toBeVisible();
    // Held sideways, there is room for an article between the search and the price.
    await page.setViewportSize({ width: 740, height: 360 });
    await article(page, 'Milk').locator('oxel-amount button').first().click();
    await page.setViewportSize(upright);
    await choose(page, 'Damaged on the way');
    await expect(total(page, 'Articles')).toContainText('€143.59');
    expect(await showsBehindSteps(page, 'oxel-accordion *')).toBe(false);
    await leave(page, 'Articles');
    const bottles = page.locator('oxel-deposit-item').filter({ hasText: 'Glass bottle' }).locator('input');
    await bottles.fill('7');
    await bottles.press('Enter');
    await expect(total(page, 'Empties')).toContainText('-€1.05');
    await expect(total(page, 'Empties')).toContainText('€142.54');
    await press(page, 'Return an order');
    await choose(page, 'Ordered twice');
    await leave(page, 'Returns');
    await expect(page.getByTestId('prices').locator('.total')).toContainText('-€1.05');
    await press(page, 'Paid');
  });

  await test.step('a delivery that was refused whole stays refused', async () => {
    await openStop(page, swimmingPool);
    await press(page, 'Arrived');
    await press(page, 'Scan');
    // It stands within the code of the ice cream, but not at its end.
    await unload(page, '5-771');
    await expect(toast(page, '5-771: Not for this customer')).toBeVisible();
    for (const code of ['7727', '7710', '7703', '7697']) await unload(page, code, `LH-8835-${code}`);
    await leave(page, 'Unload');
    await press(page, 'Send');
    for (const group of ['Dairy', 'Other']) {
      await cancelAll(page, group);
      await choose(page, 'Wrong article delivered');
    }
    await expect(total(page, 'Articles')).toContainText('€0.00');
    await page.reload();
    await expect(article(page, 'Ice cream')).toContainText('GP €0.00');
    await leave(page, 'Articles');
    await press(page, 'Return an order');
    await page.locator('oxel-order-return ion-select').last().click();
    await choose(page, 'Nobody there');
    await leave(page, 'Returns');
    await press(page, 'Paid');
  });

  await test.step('a pick-up reports what was picked up', async () => {
    await openStop(page, bakery);
    await press(page, 'Arrived');
    await tick(page, 'LH-8830-0412').click();
    await sendIncomplete(page);
    await expect(callCard(page, bakery)).toContainText('Completed');
  });

  const ofPool = 'LH-8835-7727 LH-8835-7710 LH-8835-7703 LH-8835-7697';
  const [loaded, ...handedOver] = loads(server);
  expect(loaded).toContain(`92 ${ofPool}`);
  expect(loaded).not.toContain('LH-8836-2295');
  expect(handedOver.map((load) => load.split(' ').length)).toEqual([14, 15, 6, 3]);
  expect(handedOver.at(-1)).toBe('customer 93 LH-8830-0412');
  const reasons = () => [1, 2, 3].map((nr) => server.world.records.find('Purchase', nr)?.ReturnsReason);
  await expect.poll(reasons).toEqual([5, null, 4]);
});

/** Whether what was scrolled away is still to be seen between the steps at the top. */
function showsBehindSteps(page: Page, selector: string): Promise<boolean> {
  return page.locator('oxel-stepper:visible').evaluate((steps, selector) => {
    const { x, y, width, height } = steps.getBoundingClientRect();
    return document
      .elementsFromPoint(x + width / 2, y + height / 2)
      .some((element) => element.matches(selector));
  }, selector);
}

const cameraButton = (page: Page) => page.locator('oxel-process-header oxel-toggle-button');

async function useCamera(page: Page): Promise<void> {
  await cameraButton(page).click();
  await expect(page.locator('oxel-scanner')).toBeVisible();
}

async function useHands(page: Page): Promise<void> {
  await cameraButton(page).click();
  await expect(page.locator('oxel-scanner')).toHaveCount(0);
}
