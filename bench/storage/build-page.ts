import { execFileSync } from 'node:child_process';
import { join } from 'node:path';
import type { Page } from '@playwright/test';

const page = 'bench/storage/page';

/** Puts the database alone on a page, by the very build that the application has, and gives its folder. */
export function buildStoragePage(outputPath: string): string {
  const options = {
    configuration: 'development',
    optimization: 'true',
    browser: `${page}/main.ts`,
    index: `${page}/index.html`,
    'ts-config': `${page}/tsconfig.json`,
    'output-path': outputPath,
  };
  const words = Object.entries(options).map(([name, value]) => `--${name}=${value}`);
  execFileSync('npx', ['ng', 'build', ...words], { stdio: ['ignore', 'ignore', 'inherit'] });
  return join(outputPath, 'browser');
}

/** A page opened anew starts the database anew, and an empty store. */
export async function openStoragePage(page: Page, address: string): Promise<void> {
  await page.goto(address);
  await page.waitForFunction(() => 'bench' in window);
}
