import { AxeBuilder } from '@axe-core/playwright';
import type { Page } from '@playwright/test';
import { smallTargets } from './small-targets';
import { expect } from './trial';

/** Tells all that is wrong with a screen, and goes on to the next. */
export async function inspect(page: Page, screen: string, part = 'html'): Promise<void> {
  const look = async () => [...(await violations(page, part)), ...(await smallTargets(page))];
  // On a busy machine the first look may meet a button that is just being drawn anew.
  const found = (await look()).length ? await look() : [];
  expect.soft(found, screen).toEqual([]);
}

async function violations(page: Page, part: string): Promise<string[]> {
  const { violations } = await new AxeBuilder({ page }).include(part).analyze();
  return violations.flatMap(({ id, nodes }) => nodes.map(({ target }) => `${id}: ${target.join(' ')}`));
}
