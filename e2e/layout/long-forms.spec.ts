import type { Page } from '@playwright/test';
import { button, details, page as pageOf } from '../../server/demo/workflow/layout';
import { end, screen, start } from '../../server/demo/workflow/steps';
import { inEnglish, serveWorkflow, workingDay } from '../serve-workflow';
import { logIn } from '../technician';
import { expect, test } from '../trial';

const numbers = Array.from({ length: 20 }, (_, at) => at + 1);

/** Higher than the phone. */
function form(name: string, type: 'customInput' | 'customCheckbox', to: string, ways: string[] = []) {
  const fields = numbers.map((number) => {
    const label = `${name} ${number}, also when it takes the whole width`;
    return { type, outputId: `${name}${number}`, config: { inputType: 'text', label } };
  });
  const buttons = [...ways, 'Next'].map((way) => button(way, inEnglish(way)));
  return screen({ name, layoutTemplates: pageOf([details(...fields)], buttons) }, to);
}

const document = workingDay({
  Start_Day: start('Task_Vehicle'),
  Task_Vehicle: form('vehicle', 'customInput', 'Task_Load', [
    'Photos',
    'Parts',
    'Later',
    'Break',
    'Refuel',
    'Wash',
  ]),
  Task_Load: form('load', 'customCheckbox', 'End_Day'),
  End_Day: end(),
});

test.beforeEach(async ({ page, application, server }) => {
  serveWorkflow(server, document);
  await logIn(page, application, server);
});

test('a form begins with its first field, however far down the one before was left', async ({ page }) => {
  await page.locator('#vehicle20 input').fill('clean');
  await expect(page.locator('#vehicle1')).not.toBeInViewport();
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.locator('#load1')).toBeInViewport();
});

test('the arrow for more leads on by tap and by swipe, and ticks nothing behind it', async ({ page }) => {
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.locator('#load1')).toBeInViewport();
  const arrow = page.locator('oxel-content .more');
  const scroll = page.locator('oxel-content .scroll');
  // As everything on a screen that has just come, it takes none at first.
  await expect(arrow).toHaveCSS('pointer-events', 'auto');
  const { x, y } = (await arrow.boundingBox())!;

  // A thumb may miss it by a little.
  await page.touchscreen.tap(x + 6, y + 20);
  await expect(arrow).toHaveCSS('opacity', '0');

  await scroll.evaluate((element) => element.scrollTo(0, 0));
  await expect(arrow).toHaveCSS('opacity', '1');
  await swipeUp(page, x + 24, y + 24);
  await expect.poll(() => scroll.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(0);
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(0);
});

async function swipeUp(page: Page, x: number, y: number): Promise<void> {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] });
  for (const up of [50, 100, 150])
    await devTools.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y: y - up }] });
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

test('many buttons leave room above the keyboard for what is typed', async ({ page }) => {
  const field = page.locator('#vehicle3 input');
  await field.click();
  await page.setViewportSize({ width: 360, height: 300 });
  await expect(field).toBeInViewport({ ratio: 1 });

  // They can be reached by swipes on the content.
  await page.locator('#vehicle20 input').scrollIntoViewIfNeeded();
  const next = page.getByRole('button', { name: 'Next' });
  await expect(async () => {
    await swipeUp(page, 100, 200);
    await expect(next).toBeInViewport({ ratio: 1, timeout: 1000 });
  }).toPass();
});
