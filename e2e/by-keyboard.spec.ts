import type { Page } from '@playwright/test';
import { button, callCard, field, leaveStep } from './running-line/working-day';
import { openSideLine } from './side-line';
import { configurationLink, enterPassword } from './technician';
import { expect, test } from './trial';

/** What a screen reader says to the place that the technician was led to. */
const hears = (page: Page, words: string | RegExp) =>
  expect(page.locator(':focus').last()).toHaveAccessibleName(words);

test('who works by keyboard hears each new screen, and is back where he was behind a dialog', async ({
  page,
  application,
  server,
}) => {
  await page.goto(`${application}#${configurationLink(server)}`);
  await enterPassword(page, 'typo');
  const password = page.getByTestId('loginPassword').locator('input');
  await expect(password).toBeFocused();
  await password.fill('demo');
  await password.press('Enter');
  await hears(page, 'Route, 4 calls today');

  await button(page, 'Start work').press('Enter');
  await hears(page, 'Route');
  await callCard(page, 'Hallenbad Lindhofen').getByRole('button').press('Space');
  await hears(page, /^C-17, Hallenbad .*, 1 \/ 10$/);
  await button(page, 'Set off').press('Enter');
  await hears(page, /2 \/ 10$/);
  await button(page, 'Arrived').press('Enter');
  await hears(page, /3 \/ 10$/);

  const floor = field(page, 'FloorNumber');
  await floor.fill('2.5');
  await floor.press('Tab');
  await expect(floor).toHaveAccessibleDescription('Only integers allowed');
  await floor.fill('2');

  // New records on the same screen are no reason to lead him away from his field.
  await field(page, 'Comment').press('S');
  const synchronised = page.waitForResponse(/MobileData/);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await synchronised;
  await page.keyboard.type('eal replaced');
  await expect(field(page, 'Comment')).toHaveValue('Seal replaced');

  await button(page, 'Next').press('Enter');
  await hears(page, 'C-17, Services, 4 / 10');
  await button(page, 'Service catalog').press('Enter');
  await hears(page, 'Service catalog');
  await expect(page.locator('ion-modal:focus-within').getByRole('searchbox')).toHaveAccessibleName('Search');
  await page.keyboard.press('Escape');
  await expect(button(page, 'Service catalog')).toBeFocused();

  await leaveStep(page, 'Services');
  const add = page.getByTestId('attachmentListOpenMenu');
  await add.press('Enter');
  await hears(page, 'Close');
  await page.keyboard.press('Tab');
  await hears(page, 'Take picture');
  await page.keyboard.press('Escape');
  await expect(add).toBeFocused();

  // The screen from which he opened the question has gone by the time it closes.
  await page.getByRole('button', { name: 'Back 4 / 10' }).press('Enter');
  await hears(page, 'C-17, Services, 4 / 10');
  await page.getByRole('button', { name: 'Back 3 / 10' }).press('Enter');
  await hears(page, /3 \/ 10$/);
  await openSideLine(page, 'Break');
  await hears(page, 'Close');
  await page.keyboard.press('Escape');
  await hears(page, /3 \/ 10$/);
});
