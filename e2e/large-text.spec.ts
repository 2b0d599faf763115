/*
 * Doubles the text size on a narrow phone and looks for words that break or get cut off. Lines are
 * counted with linesOf, which measures a single word, while cut names show up as content higher
 * than its box.
 */
import type { Locator } from '@playwright/test';
import { callCard, openCall, press, startWork } from './running-line/working-day';
import { expect, test } from './trial';

/** On how many lines one word stands. */
const linesOf = (text: Locator, word: string) =>
  text.evaluate((element, word) => {
    const range = document.createRange();
    const node = element.firstChild!;
    // The word must stand in the first text node: if it is missing the index is -1, and `setStart`
    // throws.
    const start = node.textContent!.indexOf(word);
    range.setStart(node, start);
    range.setEnd(node, start + word.length);
    // A word broken once gives rectangles with two different tops, say 100 and 140, and so counts
    // 2.
    return new Set([...range.getClientRects()].map(({ top }) => top)).size;
  }, word);

test('words and names stay whole on a small phone that writes twice as large', async ({
  page,
  application,
  server,
}) => {
  await page.setViewportSize({ width: 360, height: 800 });
  await startWork(page, application, server);
  await page.evaluate(() => (document.documentElement.style.fontSize = '200%'));
  const library = 'Stadtbücherei';
  await expect.poll(() => linesOf(callCard(page, library).getByText(library), library)).toBe(1);

  // Beside the round button of the breaks there is little room.
  await page.setViewportSize({ width: 320, height: 800 });
  const endOfWork = page.getByTestId('callListFinalizeButton');
  // Puts one long word in place of three short ones, which leaves no space to break at.
  await endOfWork.getByText('End of work').evaluate((text) => (text.textContent = 'Feierabend'));
  const label = endOfWork.getByText('Feierabend');
  expect(await linesOf(label, 'Feierabend')).toBe(1);
  expect((await label.boundingBox())!.width).toBeLessThan((await endOfWork.boundingBox())!.width);
  await page.setViewportSize({ width: 360, height: 800 });

  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived', 'Next', 'Service catalog');
  const names = page.locator('ion-modal oxel-service-row .name');
  // `evaluateAll` doesn't wait, and an empty list of names would pass as one without cuts.
  await expect(names.first()).toBeVisible();
  const cut = () =>
    names.evaluateAll((all) =>
      all
        .filter(({ scrollHeight, clientHeight }) => scrollHeight > clientHeight)
        .map(({ textContent }) => textContent),
    );
  await expect.poll(cut).toEqual([]);
});
