import { expect, type Locator, type Page } from '@playwright/test';
import type { StandInServer } from '../../server/start-server';
import { logIn } from '../technician';

/**
 * The buttons at a screen's foot; screens that are kept for later are hidden and don't count. A click waits for the inner
 * button: it is enabled a moment after the one around it.
 */
export function button(page: Page, name: string): Locator {
  return page.locator('oxel-button:visible').filter({ hasText: name }).locator('button:visible');
}

/** Presses one button after another, each on the screen that the last one opened. */
export async function press(page: Page, ...names: readonly string[]): Promise<void> {
  for (const name of names) await button(page, name).click();
}

/** What stands below a label, read-only. */
export function fact(page: Page, label: string): Locator {
  return page.locator('oxel-display-item:visible').filter({ hasText: label });
}

export function field(page: Page, id: 'FloorNumber' | 'EquipmentNr' | 'Comment'): Locator {
  return page.getByTestId(id).locator('input, textarea').first();
}

export async function startWork(page: Page, application: string, server: StandInServer): Promise<void> {
  await logIn(page, application, server);
  await press(page, 'Start work');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
}

export function callCard(page: Page, customer: string): Locator {
  return page.locator('oxel-tour-item:visible').filter({ hasText: customer });
}

export async function openCall(page: Page, customer: string): Promise<void> {
  await callCard(page, customer).getByText(customer).click();
  await expect(button(page, 'Set off')).toBeVisible();
}

/** The breaks that nobody has planned. Their button looks ready at once, but a list that has just come takes no taps. */
export async function openBreakMenu(page: Page): Promise<void> {
  await expect(page.getByTestId('call-list').locator('visible=true')).toHaveCSS('pointer-events', 'auto');
  await page.getByRole('button', { name: 'Break', exact: true }).last().click();
}

/** The step of the call that is open; others are kept beside it. */
export function openStep(page: Page, title: string): Locator {
  return page.locator('.step:not([inert])').filter({ has: page.getByText(title, { exact: true }) });
}

/** From the site through services and files, with nothing to add, to the last checks. */
export async function leaveSite(page: Page): Promise<void> {
  await press(page, 'Next');
  for (const title of ['Services', 'Photos and documents', 'Material']) await leaveStep(page, title);
}

export async function leaveStep(page: Page, title: string): Promise<void> {
  await openStep(page, title).locator('oxel-button').filter({ hasText: 'Next' }).click();
}

/** Foot button of the report that is open; the one behind it is kept, but can't be pressed. */
export function nextOfReport(page: Page): Locator {
  return page.locator('#continue_button:visible:not([disabled])');
}

/** The reports at the end of a call, with nothing to add: the customer signs the second one where there is one. */
export async function finishReports(page: Page): Promise<void> {
  await nextOfReport(page).click();
  const pad = page.locator('oxel-signature-pad:visible');
  await expect(pad.or(button(page, 'Done'))).toBeVisible();
  if (!(await pad.isVisible())) return;
  await sign(pad);
  await nextOfReport(page).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
}

export async function sign(pad: Locator): Promise<void> {
  // A screen that has just come takes no taps.
  await pad.hover();
  const { x, y, width, height } = (await pad.boundingBox())!;
  const { mouse } = pad.page();
  await mouse.move(x + width / 4, y + height / 4);
  await mouse.down();
  await mouse.move(x + width / 2, y + height / 2, { steps: 5 });
  await mouse.up();
}
