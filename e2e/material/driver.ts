import { expect, type Locator, type Page } from '@playwright/test';
import type { StandInServer } from '../../server/start-server';
import { callCard, press } from '../running-line/working-day';
import { logIn } from '../technician';

export const careHome = 'Seniorenhaus Lindenhof';
export const swimmingPool = 'Hallenbad Lindhofen';
export const bakery = 'Bäckerei Immel';

/** The driver's day, up to the depot. */
export async function startDriving(page: Page, application: string, server: StandInServer): Promise<void> {
  await logIn(page, application, server, 'L17');
  await press(page, 'Start work');
  await openStop(page, 'Depot Lindhofen');
}

export async function openStop(page: Page, name: string): Promise<void> {
  await callCard(page, name).getByText(name).click();
  await expect(callCard(page, name)).toHaveCount(0);
}

export function toast(page: Page, text: string): Locator {
  return page.locator('ion-toast').filter({ hasText: text });
}

/** The box to tick a package, or all of a stop by its name. */
export function tick(page: Page, text: string): Locator {
  return page.locator('oxel-packages:visible ion-checkbox').filter({ hasText: text });
}

/** Sends the packages without those that are left, after the warning. */
export async function sendIncomplete(page: Page): Promise<void> {
  await press(page, 'Send');
  await expect(page.getByRole('alert')).toContainText('not processed yet');
  await press(page, 'Send');
}

/** Types the end of a code; without a package nothing must come of it. */
export async function unload(page: Page, end: string, identCode?: string): Promise<void> {
  const scan = page.locator('oxel-package-scan');
  await scan.locator('ion-segment-button').filter({ hasText: 'Manuell' }).click();
  await scan.locator('oxel-autocomplete input').fill(end);
  if (identCode) await expect(toast(page, `${identCode}: Unloaded`)).toBeVisible();
  else await expect(scan.locator('oxel-autocomplete input')).toHaveValue(end);
}

/** Goes on from a step of the delivery; those before it are kept. */
export async function leave(page: Page, step: string): Promise<void> {
  await page.getByTestId(`Task_${step}`).locator('oxel-button').filter({ hasText: 'Next' }).click();
}

/** An article of the delivery. */
export function article(page: Page, name: string): Locator {
  return page.locator('oxel-article-item:visible').filter({ hasText: name });
}

/** Answers a question that has many answers. */
export async function choose(page: Page, answer: string): Promise<void> {
  await page.locator('ion-popover ion-item').filter({ hasText: answer }).click();
  await expect(page.locator('ion-popover')).toHaveCount(0);
}

/** Refuses all articles of a group. The menu of the group before may still be closing. */
export async function cancelAll(page: Page, group: string): Promise<void> {
  const summary = page.locator('oxel-accordion-summary').filter({ hasText: group });
  await summary.locator('button').last().click();
  await page.getByRole('dialog', { name: group }).getByText('Cancel all').click();
}

export function total(page: Page, step: string): Locator {
  return page.getByTestId(`Task_${step}`).locator('oxel-total-price-bar');
}

/** What was reported: the place, and the packages of each call. */
export function loads({ world }: StandInServer): string[] {
  return world.received.all
    .filter(({ service }) => service === 'MobileSetLoadStatus')
    .map(({ body }) => {
      const [, place] = /<ActualLocation>(.*?)</.exec(body)!;
      const codes = [...body.matchAll(/<Nr>(\d+)<|<Identcode>(.*?)</g)].map(([, nr, code]) => nr ?? code);
      return [place, ...codes].join(' ');
    });
}
