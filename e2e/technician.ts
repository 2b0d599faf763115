import type { Locator, Page } from '@playwright/test';
import type { StandInServer } from '../server/start-server';

/** What a configuration link carries for a technician of the stand-in server. */
export function configurationLink({ url }: StandInServer, resource = 'R17', locale = 'en'): string {
  const { hostname, port } = new URL(url);
  const text = `appsettings?Server=${hostname}&Port=${port}&FMExtID=${resource}&Locale=${locale}&SSL=0`;
  return Buffer.from(text).toString('base64');
}

export async function enterPassword(page: Page, password: string): Promise<void> {
  await page.getByTestId('loginPassword').locator('input').fill(password);
  await page.getByTestId('loginButton').click();
}

/** Through a configuration link, as an administrator hands it out. */
export async function logIn(
  page: Page,
  application: string,
  server: StandInServer,
  resource?: string,
): Promise<void> {
  await page.goto(`${application}#${configurationLink(server, resource)}`);
  await enterPassword(page, 'demo');
}

/** A text that a workflow has laid out. */
export function laidOutText(page: Page, text: string | RegExp): Locator {
  return page.locator('oxel-text').filter({ hasText: text });
}

/** What was not opened before comes from the device, once it has every file of the application. */
export async function loseNetwork(page: Page): Promise<void> {
  await untilKept(page);
  await page.context().setOffline(true);
}

/** On a machine's own address the copy takes over the page only when it is whole. */
export async function untilKept(page: Page): Promise<void> {
  await page.waitForFunction(() => navigator.serviceWorker.controller);
}
