import { AxeBuilder } from '@axe-core/playwright';
import type { Page } from '@playwright/test';
import { smallTargets } from './small-targets';
import { expect } from './trial';

/** Tells all that is wrong with a screen, and goes on to the next. */
export async function inspect(page: Page, screen: string, part = 'html'): Promise<void> {
  const { violations } = await new AxeBuilder({ page }).include(part).analyze();
  const found = violations.flatMap(({ id, nodes }) =>
    nodes.map(({ target }) => `${id}: ${target.join(' ')}`),
  );
  expect.soft([...found, ...(await smallTargets(page))], screen).toEqual([]);
}
