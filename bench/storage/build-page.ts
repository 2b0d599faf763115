import type { Page } from '@playwright/test';
import { buildPage } from '../build-page';

/** Puts the database alone on a page, and gives its folder. */
export function buildStoragePage(outputPath: string): string {
  return buildPage('bench/storage/page', outputPath);
}

/** A page opened anew starts the database anew, and an empty store. */
export async function openStoragePage(page: Page, address: string): Promise<void> {
  await page.goto(address);
  await page.waitForFunction(() => 'bench' in window);
}
