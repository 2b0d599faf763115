import { expect, type Locator, type Page } from '@playwright/test';
import type { StandInServer } from '../../server/start-server';
import { logIn } from '../technician';

/** The buttons at a screen's foot; screens that are kept for later are hidden and don't count. */
export function button(page: Page, name: string): Locator {
  return page.locator('oxel-button:visible').filter({ hasText: name });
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
