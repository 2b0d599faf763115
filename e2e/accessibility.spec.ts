import type { Locator, Page } from '@playwright/test';
import { Gallery, test as galleryTest } from './components/gallery';
import { inspect } from './inspect';
import {
  article,
  careHome,
  choose,
  leave as leaveDelivery,
  openStop,
  startDriving,
  swimmingPool,
  tick,
  unload,
} from './material/driver';
import { button, callCard, nextOfReport, openStep, press } from './running-line/working-day';
import { logIn } from './technician';
import { expect, test } from './trial';

/** What a technician does from one screen of the main line to the next; a new screen is one more line. */
const mainLine: readonly [screen: string, leave: (page: Page) => Locator][] = [
  ['start of work', (page) => button(page, 'Start work')],
  ['tour', (page) => callCard(page, 'Hallenbad Lindhofen').getByText('Hallenbad Lindhofen')],
  ['call', (page) => button(page, 'Set off')],
  ['on the way', (page) => button(page, 'Arrived')],
  ['on site', (page) => button(page, 'Next')],
  ['services', (page) => nextOf(page, 'Services')],
  ['files', (page) => nextOf(page, 'Photos and documents')],
  ['material', (page) => nextOf(page, 'Material')],
  ['checks', (page) => button(page, 'OK')],
  ['second check', (page) => button(page, 'OK')],
  ['last check', (page) => button(page, 'OK')],
  ['report', nextOfReport],
  ['customer report', nextOfReport],
];

const tea = 'LH-8836-2233';

const nextOf = (page: Page, step: string) =>
  openStep(page, step).locator('oxel-button').filter({ hasText: 'Next' });

test.use({ contextOptions: { reducedMotion: 'reduce' } });

test('every screen of the working day can be read, heard and touched', async ({
  page,
  application,
  server,
}) => {
  test.slow();
  await page.goto(application);
  await page.getByTestId('loginSettings').click();
  await expect(page.getByTestId('loginSettingsServerUrl')).toBeVisible();
  await inspect(page, 'login settings');
  await page.getByTestId('loginSettingsCancelBtn').click();
  await inspect(page, 'login');

  await logIn(page, application, server);
  for (const [screen, leave] of mainLine) {
    await expect(leave(page)).toBeVisible();
    await inspect(page, screen);
    await leave(page).click();
  }
  await inspectSideLines(page);
});

test('every screen of a delivery can be read, heard and touched', async ({ page, application, server }) => {
  test.slow();
  await startDriving(page, application, server);
  await inspect(page, 'truck');
  for (const loaded of [swimmingPool, tea]) await tick(page, loaded).click();
  await press(page, 'Send');
  await inspect(page, 'packages left');
  await press(page, 'Send');

  await openStop(page, careHome);
  await inspect(page, 'the way to the customer');
  await press(page, 'Arrived');
  await inspect(page, 'packages to unload');
  await press(page, 'Scan');
  await inspect(page, 'scan page');
  await unload(page, '2233', tea);
  await inspect(page, 'unloaded package');
  await leaveDelivery(page, 'Unload');
  await inspect(page, 'packages to hand over');
  await press(page, 'Send');
  await inspect(page, 'articles');
  await article(page, 'Herbal tea').locator('oxel-amount button').first().click();
  await expect(page.getByTestId('returnReasons')).toBeVisible();
  await inspect(page, 'reasons of an article');
  await choose(page, 'Damaged on the way');
  await leaveDelivery(page, 'Articles');
  await inspect(page, 'empties');
  await press(page, 'Return an order');
  await expect(page.locator('ion-popover ion-item').first()).toBeVisible();
  await inspect(page, 'reasons of an order');
  await choose(page, 'Ordered twice');
  await inspect(page, 'orders');
  await leaveDelivery(page, 'Returns');
  await inspect(page, 'checkout');
});

galleryTest('every component can be read and heard', async ({ page, gallery }) => {
  galleryTest.slow();
  for (const room of Gallery.rooms) {
    await gallery.enter(room);
    await inspect(page, `the room ${room}`, 'oxel-gallery main > *');
  }
});

/** Whatever the side menu offers, now and in times to come. */
async function inspectSideLines(page: Page): Promise<void> {
  const entries = page.locator('oxel-side-menu .oxel-tree-label');
  const openMenu = () => page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await openMenu();
  await expect(entries.first()).toBeVisible();
  await inspect(page, 'side menu');
  const names = await entries.allInnerTexts();
  for (const [index, name] of names.entries()) {
    await entries.nth(index).click();
    await expect(page.locator('oxel-side-menu')).toBeHidden();
    await inspect(page, name);
    await closeFloatingMenu(page);
    await openMenu();
  }
}

/** Under an open menu nothing else can be tapped. */
async function closeFloatingMenu(page: Page): Promise<void> {
  const closing = page.locator('ion-app > oxel-floating-menu .oxel-floating-menu-main');
  if (await closing.isVisible()) await closing.click();
}
