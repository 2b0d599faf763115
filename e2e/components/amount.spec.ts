import type { Locator } from '@playwright/test';
import { type Gallery, expect, test } from './gallery';

const type = async (amount: Locator, text: string, end: 'Enter' | 'tap +') => {
  await amount.locator('input').tap();
  await amount.locator('input').pressSequentially(text);
  if (end === 'Enter') await amount.locator('input').press('Enter');
  else await amount.locator('button').last().tap();
};

/** The amounts asked for since the component was shown, the first one first. */
const asked = async (gallery: Gallery) =>
  (await gallery.told())
    .filter((line) => line.startsWith('changeAmount'))
    .map((line) => Number(/"actualAmount":([\d.]+)/.exec(line)?.[1]))
    .reverse();

test('sends every typed amount, also one that was typed before', async ({ gallery }) => {
  const amount = await gallery.show('Controls', 'oxel-amount');
  await type(amount, '7', 'Enter');
  await amount.locator('button').last().tap();
  await type(amount, '7', 'Enter');
  await type(amount, '15', 'Enter');
  await expect.poll(() => asked(gallery)).toEqual([7, 8, 7, 10]);

  await type(amount, '15', 'Enter');
  await expect(amount.locator('input')).toHaveValue('10');
  expect(await asked(gallery)).toHaveLength(4);
});

test('steps from what was just typed, and loses no hurried tap', async ({ gallery }) => {
  const amount = await gallery.show('Controls', 'oxel-amount');
  await type(amount, '4', 'tap +');
  await expect.poll(() => asked(gallery)).toEqual([4, 5]);

  const hurried = await amount.evaluate((shown: HTMLElement & { actualAmount: number }) => {
    const amounts: number[] = [];
    const answerLater = (event: Event) => {
      event.stopImmediatePropagation();
      const { actualAmount } = (event as CustomEvent<{ actualAmount: number }>).detail;
      amounts.push(actualAmount);
      setTimeout(() => (shown.actualAmount = actualAmount));
    };
    window.addEventListener('changeAmount', answerLater, { capture: true });
    const minus = shown.shadowRoot!.querySelector('button')!;
    minus.click();
    minus.click();
    return amounts;
  });
  expect(hurried).toEqual([4, 3]);
});

test('takes decimals with a comma, and refuses them where whole pieces are counted', async ({ gallery }) => {
  const amount = await gallery.show('Controls', 'oxel-amount');
  await type(amount, '2,5', 'Enter');
  await expect(amount.locator('input')).toHaveValue('3');
  await amount.evaluate((shown) => void Object.assign(shown, { useFloatingPoint: true }));
  await type(amount, '2,5', 'Enter');
  await expect(amount.locator('input')).toHaveValue('2.5');
  // Looking at it changes nothing, even where it couldn't be typed.
  await amount.evaluate((shown) => void Object.assign(shown, { useFloatingPoint: false }));
  await type(amount, '', 'Enter');
  await expect.poll(() => asked(gallery)).toEqual([3, 2.5]);
});

test('sends what was typed in a row that scrolls away, and shows the next row its own amount', async ({
  gallery,
}) => {
  const amount = await gallery.show('Controls', 'oxel-amount');
  await amount.locator('input').tap();
  await amount.locator('input').pressSequentially('7');
  await amount.evaluate((shown: HTMLElement & { actualAmount: number }) => {
    // As on iPhones.
    window.addEventListener('blur', (event) => event.stopImmediatePropagation(), { capture: true });
    const place = shown.parentElement!;
    shown.remove();
    shown.actualAmount = 5;
    place.append(shown);
  });
  await expect(amount.locator('input')).toHaveValue('5');
  await expect.poll(() => asked(gallery)).toEqual([7]);
});

test('leaves the focus to a question that stands over it', async ({ gallery }) => {
  const amount = await gallery.show('Controls', 'oxel-amount');
  const isAnswerFocused = await amount.evaluate((shown) => {
    const answer = document.body.appendChild(document.createElement('button'));
    document.addEventListener('focus', () => answer.focus(), { capture: true });
    shown.shadowRoot!.querySelector('input')!.focus();
    return document.activeElement === answer;
  });
  expect(isAnswerFocused).toBe(true);
});

test('takes its old amount back when it is left empty, and tells it only where that is wanted', async ({
  gallery,
}) => {
  const amount = await gallery.show('Controls', 'oxel-amount', { skipEmitOnBlur: true });
  const empty = async () => {
    await amount.locator('input').fill('');
    await amount.locator('input').press('Enter');
    await expect(amount.locator('input')).toHaveValue('3');
  };
  await empty();
  expect(await asked(gallery)).toEqual([]);
  await amount.evaluate((shown) => void Object.assign(shown, { skipEmitOnBlur: false }));
  await empty();
  await expect.poll(() => asked(gallery)).toEqual([3]);
});

test('shows the amount of a host that refuses the asked one', async ({ page, gallery }) => {
  const amount = await gallery.show('Controls', 'oxel-amount');
  await page.evaluate(() => {
    const copy = document.createElement('oxel-amount');
    Object.assign(copy, { actualAmount: 3, maxAmount: 10, manualInput: true });
    document.querySelector('oxel-exhibit oxel-amount')!.replaceWith(copy);
  });
  await type(amount, '7', 'Enter');
  await expect(amount.locator('input')).toHaveValue('3');
});

test('has a button for each step, the smallest beside the number', async ({ gallery }) => {
  const amount = await gallery.show('Controls', 'oxel-amount', { countSteps: [1, 5] });
  const buttons = amount.locator('button');
  await expect(buttons).toHaveCount(4);
  const fromLeft = async () => {
    const places = await Promise.all((await buttons.all()).map((button) => button.boundingBox()));
    const texts = await buttons.allInnerTexts();
    return texts.toSorted((one, other) => places[texts.indexOf(one)]!.x - places[texts.indexOf(other)]!.x);
  };
  expect(await fromLeft()).toEqual(['-5', '-1', '+1', '+5']);
  await buttons.filter({ hasText: '+5' }).tap();
  await buttons.filter({ hasText: '+5' }).tap();
  await expect.poll(() => asked(gallery)).toEqual([8, 10]);
  await expect(buttons.filter({ hasText: '+' }).first()).toBeDisabled();
});

test('can be read while it is typed, also where nothing was taken before', async ({ gallery }) => {
  const amount = await gallery.show('Controls', 'oxel-amount');
  const colours = () =>
    amount.locator('input').evaluate((field) => {
      field.focus();
      const { color, backgroundColor } = getComputedStyle(field);
      return { color, backgroundColor };
    });
  const some = await colours();
  await amount.evaluate((shown) => void Object.assign(shown, { actualAmount: 0 }));
  await expect(amount.locator('input')).toHaveClass(/zero/);
  expect(await colours()).toEqual(some);
});
