import type { Page } from '@playwright/test';
import { smallTargets } from '../small-targets';
import { Gallery, expect, test } from './gallery';

test('every component shows without a complaint, and no element is defined twice', async ({
  page,
  developmentBuild,
}) => {
  const complaints: string[] = [];
  page.on('console', (message) => {
    if (['error', 'warning'].includes(message.type())) complaints.push(message.text());
  });
  page.on('pageerror', (error) => complaints.push(String(error)));
  await page.goto(developmentBuild);
  await page.getByTestId('loginButton').waitFor();
  await page.evaluate(() => (location.hash = '#/gallery'));

  const gallery = new Gallery(page);
  for (const room of Gallery.rooms) {
    await gallery.enter(room);
    await expect(page.locator('oxel-exhibit .stage > :not(:defined)')).toHaveCount(0);
  }
  expect(complaints).toEqual([]);
});

test('whatever can be tapped is large enough for a glove', async ({ page, gallery }) => {
  for (const room of Gallery.rooms) {
    await gallery.enter(room);
    await expect.poll(() => smallTargets(page)).toEqual([]);
  }
});

test('the whole frame of a field leads to its value', async ({ page, gallery }) => {
  await gallery.enter('Kit');
  for (const name of ['Floor', 'Serial no.', 'Comment', 'User']) {
    const frame = page.locator('.oxel-field', { hasText: name }).first();
    await frame.click({ position: { x: 6, y: 6 } });
    await expect(frame.locator('input, textarea')).toBeFocused();
  }
  const user = page.locator('.oxel-field', { hasText: 'User' });
  await user.locator('.input-clear-icon').click();
  await expect(user.locator('input')).toHaveValue('');
});

test.describe('oxel-button', () => {
  async function placeInForm(page: Page, type: string): Promise<void> {
    await page.evaluate((type) => {
      document.querySelector('oxel-exhibit .stage')!.innerHTML =
        `<form><input name="one" value="1"><input name="two"><oxel-button type="${type}">Go</oxel-button></form>`;
      const form = document.querySelector('oxel-exhibit form')!;
      form.addEventListener('submit', (submit) => {
        submit.preventDefault();
        form.append('submitted ');
      });
    }, type);
  }

  test('submits the form around it once, by a tap or by the Enter key', async ({ page, gallery }) => {
    await gallery.enter('Controls');
    await placeInForm(page, 'submit');
    const form = page.locator('oxel-exhibit form');
    await form.locator('oxel-button').click();
    await expect(form).toContainText('submitted');
    await form.locator('[name=two]').press('Enter');
    expect((await form.textContent())?.match(/submitted/g)).toHaveLength(2);

    await form.locator('oxel-button').evaluate((button: HTMLButtonElement) => (button.disabled = true));
    await expect(form.locator('oxel-button')).toHaveAttribute('disabled');
    await form.locator('[name=two]').press('Enter');
    expect((await form.textContent())?.match(/submitted/g)).toHaveLength(2);
  });

  test('resets the form around it', async ({ page, gallery }) => {
    await gallery.enter('Controls');
    await placeInForm(page, 'reset');
    await page.locator('oxel-exhibit [name=one]').fill('2');
    await page.locator('oxel-exhibit form oxel-button').click();
    await expect(page.locator('oxel-exhibit [name=one]')).toHaveValue('1');
  });

  test('tells a tap, unless it belongs to a form', async ({ gallery }) => {
    const button = await gallery.show('Controls', 'oxel-button');
    await button.click();
    expect(await gallery.told()).toEqual(['buttonClick "click"']);
    await button.evaluate((shown: HTMLButtonElement) => (shown.type = 'submit'));
    // By key: a tap as quick as this one would pass for the second of a double tap.
    await button.getByRole('button').press('Enter');
    expect(await gallery.told()).toHaveLength(1);
  });
});

test('oxel-searchbar tells each change once, typed or set', async ({ gallery }) => {
  const bar = await gallery.show('Controls', 'oxel-searchbar', { debounce: 0 });
  await bar.locator('input').pressSequentially('ab', { delay: 100 });
  await expect.poll(() => gallery.told()).toEqual(['ionChange {"value":"ab"}', 'ionChange {"value":"a"}']);
  await bar.locator('input').blur();
  await bar.evaluate((shown: HTMLInputElement) => (shown.value = 'abc'));
  await expect(bar.locator('input')).toHaveValue('abc');
  expect(await gallery.told()).toHaveLength(3);
});

test.describe('oxel-autocomplete', () => {
  const datalist = { 'Ada Krüger (T204)': 'T204', 'Bela Nagy (T117)': 'T117', 'Iva Krüger (T209)': 'T209' };
  const valueOf = (shown: HTMLInputElement) => shown.value;

  test('proposes while the user types on, and stands for what was chosen', async ({ page, gallery }) => {
    const field = await gallery.show('Controls', 'oxel-autocomplete', { datalist });
    const input = field.locator('input');
    await input.pressSequentially('krü');
    await expect(page.locator('oxel-options-list li:visible')).toHaveText([/./, /./, /Ada/, /Iva/]);
    await expect(input).toBeFocused();
    await page.keyboard.type('ger (t209');
    // The list before it may still be on its way out.
    await expect(page.locator('ion-popover li')).toHaveText(['Iva Krüger (T209)']);
    await page.locator('ion-popover li').click();
    await expect(input).toHaveValue('Iva Krüger (T209)');
    expect(await field.evaluate(valueOf)).toBe('T209');
    await expect(page.locator('ion-popover')).toHaveCount(0);
  });

  test('takes nothing that was chosen in the list of another', async ({ page, gallery }) => {
    const field = await gallery.show('Controls', 'oxel-autocomplete', { datalist, inputValue: 'T1' });
    await page.locator('oxel-exhibit oxel-options-list li').first().click();
    expect(await gallery.told()).toContain(
      'optionsListSelect {"value":"Ada Krüger (T204)","element":"<oxel-options-list>"}',
    );
    await expect(field.locator('input')).toHaveValue('T1');
  });

  test('shows a value that the application writes, without a list over the page', async ({
    page,
    gallery,
  }) => {
    const field = await gallery.show('Controls', 'oxel-autocomplete', { datalist });
    await field.evaluate((shown: HTMLInputElement) => (shown.value = 'T204'));
    await expect(field.locator('input')).toHaveValue('T204');
    await expect(page.locator('ion-popover')).toHaveCount(0);
    await field.evaluate((shown: HTMLInputElement) => Object.assign(shown, { value: null }));
    await expect(field.locator('input')).toHaveValue('');
  });

  test('completes a code by itself and empties the field for the next', async ({ gallery }) => {
    const field = await gallery.show('Controls', 'oxel-autocomplete', {
      datalist: { ABC123: 1, XYZ789: 2 },
      autoMatch: true,
      autoClear: true,
      autoClearDelay: 200,
    });
    await field.locator('input').fill('abc');
    await expect(field.locator('input')).toHaveValue('');
    const told = (await gallery.told()).filter((line) => !line.startsWith('ionChange'));
    expect(told.reverse()).toEqual([
      'autocompleteMatched "ABC123"',
      'valueChanged "ABC123"',
      'valueChanged "abc"',
      'valueChanged ""',
    ]);
    await field.locator('input').fill('nothing');
    expect(await gallery.told()).toContain('autocompleteNoPossibleMatch "nothing"');
  });

  test('begins the next code with what is typed right behind a match', async ({ gallery }) => {
    const field = await gallery.show('Controls', 'oxel-autocomplete', {
      datalist: { ABC123: 1, XYZ789: 2 },
      matchFrom: 'end',
      autoMatch: true,
      autoClear: true,
      autoClearDelay: 60_000,
    });
    await field.locator('input').pressSequentially('123789');
    await expect(field.locator('input')).toHaveValue('XYZ789');
    const results = (await gallery.told()).filter((line) => line.startsWith('autocomplete'));
    expect(results.reverse()).toEqual(['autocompleteMatched "ABC123"', 'autocompleteMatched "XYZ789"']);
  });

  test('begins the next text with what is typed right behind Enter', async ({ page, gallery }) => {
    const field = await gallery.show('Controls', 'oxel-autocomplete', {
      datalist: {},
      matchFrom: 'start',
      autoMatch: true,
      autoClear: true,
      autoClearDelay: 60_000,
    });
    for (const serial of ['XY-1', 'XY-2']) {
      await field.locator('input').pressSequentially(serial);
      await page.keyboard.press('Enter');
    }
    const ended = (await gallery.told()).filter((line) => line.startsWith('valueOnEnterPressed'));
    expect(ended.reverse()).toEqual(['valueOnEnterPressed "XY-1"', 'valueOnEnterPressed "XY-2"']);
  });
});

test('oxel-toggle-button starts as it is told and flips with each tap', async ({ gallery }) => {
  const toggle = await gallery.show('Controls', 'oxel-toggle-button');
  await toggle.click();
  // By key, as above.
  await toggle.locator('button').press('Enter');
  expect(await gallery.told()).toEqual([
    'toggleButtonClick {"id":"scanner","state":true}',
    'toggleButtonClick {"id":"scanner","state":false}',
  ]);
});

test('oxel-context-menu tells its choice on the document and closes its popover', async ({
  page,
  gallery,
}) => {
  await gallery.enter('Kit');
  const chosen = page.evaluate(
    () =>
      new Promise((resolve) => {
        const take = (event: Event) =>
          resolve((event as CustomEvent<{ option: { id: string } }>).detail.option.id);
        document.addEventListener('kvxContextMenuSelection', take, { once: true });
      }),
  );
  await page.locator('#menu').click();
  await page.locator('ion-popover ion-item', { hasText: 'Week' }).click();
  expect(await chosen).toBe('week');
  await expect(page.locator('ion-popover oxel-context-menu')).toHaveCount(0);
});

test('oxel-item sends the action of the part that was tapped', async ({ gallery }) => {
  const item = await gallery.show('Lists', 'oxel-item', { primaryActionTrigger: 'content' });
  await item.locator('.prefix').click();
  await item.getByText('05999').click();
  await item.locator('.suffix').click();
  expect(await gallery.told()).toEqual(['secondaryAction "click"', 'primaryAction "click"']);
});

test.describe('oxel-tree', () => {
  test('opens and closes a node with each tap', async ({ page, gallery }) => {
    const tree = await gallery.show('Lists', 'oxel-tree');
    const expand = page.getByTestId('tree-item-StartEvent_1-expand-button');
    await expand.click();
    await expect(tree.getByText('Material orders')).toBeHidden();
    // By key, as above.
    await expand.getByRole('button').press('Enter');
    await expect(tree.getByText('Material orders')).toBeVisible();
    await page.getByTestId('tree-item-StartEvent_3-expand-button').click();
    await expect(tree.getByText('Next week')).toBeVisible();
  });

  test('follows its records', async ({ gallery }) => {
    const tree = await gallery.show('Lists', 'oxel-tree');
    const node = (label: string, ...children: unknown[]) => ({ id: `StartEvent_${label}`, label, children });
    for (const items of [[node('1', node('8'))], [node('5'), node('1', node('7'), node('8'))], []]) {
      await tree.evaluate((shown, given) => void Object.assign(shown, { items: given }), items);
      const labels = JSON.stringify(items).match(/(?<="label":")./g) ?? [];
      await expect(tree.locator('.oxel-tree-label:visible')).toHaveText(labels);
    }
  });

  test('tells the chosen record, wherever its row is tapped, but no disabled one', async ({ gallery }) => {
    const tree = await gallery.show('Lists', 'oxel-tree');
    await tree.getByText('Appointment proposals').click({ force: true });
    await tree.getByTestId('tree-item-StartEvent_5-content').click({ position: { x: 4, y: 4 } });
    expect(await gallery.told()).toEqual([
      'detailsClick {"id":"StartEvent_5","label":"Call pool","children":[]}',
    ]);
  });
});

test('oxel-stepper asks for steps up to the active one', async ({ gallery }) => {
  const stepper = await gallery.show('Frame', 'oxel-stepper');
  await expect(stepper.locator('.arrow').last()).toBeDisabled();
  await stepper.locator('.arrow').first().click();
  await expect(stepper.locator('.step').nth(4)).toBeDisabled();
  await stepper.locator('.step').nth(0).click();
  expect(await gallery.told()).toEqual(['indexChange 0', 'indexChange 1']);
});

test('oxel-content points out what lies below, until it is near, and a tap there leads on', async ({
  gallery,
  page,
}) => {
  const content = await gallery.show('Frame', 'oxel-content');
  const arrow = content.locator('.more');
  await expect(arrow).toHaveCSS('opacity', '1');
  const { x, y } = (await arrow.boundingBox())!;
  // Where what lies behind it would be hit.
  await page.mouse.click(x + 14, y + 5);
  await expect
    .poll(() => content.locator('.scroll').evaluate(({ scrollTop }) => scrollTop))
    .toBeGreaterThan(0);
  await content.locator('.scroll').evaluate((scroll) => scroll.scrollTo(0, scroll.scrollHeight));
  await expect(content.locator('.more')).toHaveCSS('opacity', '0');
});

test('oxel-content leaves a signature the strokes that begin where its arrow was', async ({
  gallery,
  page,
}) => {
  const content = await gallery.show('Frame', 'oxel-content');
  const arrow = content.locator('.more');
  await expect(arrow).toHaveCSS('opacity', '1');
  await content.evaluate(({ children }) => children[1].after(document.createElement('oxel-signature-pad')));
  await expect(arrow).toHaveCSS('opacity', '0');

  const { x, y } = (await arrow.boundingBox())!;
  await page.mouse.move(x + 24, y + 24);
  await page.mouse.down();
  await page.mouse.move(x + 60, y, { steps: 4 });
  await page.mouse.up();
  const pad = content.locator('oxel-signature-pad');
  type Pad = HTMLElement & { getData(): Promise<unknown[]> };
  expect(await pad.evaluate((shown: Pad) => shown.getData())).toHaveLength(1);

  await content.locator('.scroll').evaluate((scroll) => scroll.scrollTo(0, 150));
  await expect(arrow).toHaveCSS('opacity', '1');
});

test('oxel-floating-message covers no footer and moves nothing for who wants it still', async ({
  page,
  gallery,
}) => {
  const bar = await gallery.show('Messages', 'oxel-floating-message');
  await expect(bar.getByRole('button')).toBeHidden();
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await bar.evaluate((shown) => void Object.assign(shown, { hide: false }));
  await bar.getByRole('button').click();
  expect(await gallery.told()).toEqual(['floatingMessageClick "click"']);
  await expect(bar.getByRole('button')).toHaveCSS('transition-duration', /^0s, 0.15s/);
  const hint = await bar.evaluate((shown) => shown.textContent);
  const write = (text: string | null) => bar.evaluate((shown, text) => void (shown.textContent = text), text);
  await write('Tap here when the road is free. '.repeat(4));
  const isCut = (texts: Element) => texts.scrollWidth > texts.clientWidth;
  expect(await bar.locator('.texts').evaluate(isCut)).toBe(false);
  await write(hint);

  await bar.evaluate((shown) => {
    const footer = document.createElement('oxel-footer');
    document.body.append(footer, shown);
  });
  const footer = page.locator('body > oxel-footer');
  await expect(footer).toHaveCSS('padding-bottom', '84px');
  await page.locator('body > oxel-floating-message').evaluate((shown) => shown.remove());
  await expect(footer).toHaveCSS('padding-bottom', '0px');
});

test('oxel-event-item keeps its text readable on any colour', async ({ gallery }) => {
  const item = await gallery.show('Display', 'oxel-event-item');
  for (const [color, text] of [
    ['#fbc02d', 'rgba(0, 0, 0, 0.9)'],
    ['#1d5998', 'rgb(255, 255, 255)'],
    ['yellow', 'rgba(0, 0, 0, 0.9)'],
    ['hsl(60 100% 90%)', 'rgba(0, 0, 0, 0.9)'],
    ['no colour', 'rgb(255, 255, 255)'],
  ]) {
    await item.evaluate((shown, color) => void Object.assign(shown, { color }), color);
    await expect(item.locator('oxel-text')).toHaveCSS('color', text);
  }
});

test('oxel-badge shows a 0, and nothing without a value', async ({ gallery }) => {
  const badge = await gallery.show('Display', 'oxel-badge', { value: 0 });
  await expect(badge).toHaveText('0');
  await badge.evaluate((shown) => void Object.assign(shown, { value: undefined }));
  await expect(badge).toBeHidden();
});

test('oxel-icon draws any icon of the set that a workflow names', async ({ gallery }) => {
  const icon = await gallery.show('Display', 'oxel-icon', { name: 'umbrella-outline' });
  await expect(icon.locator('svg')).toBeVisible();
});

test('oxel-group follows its host and its user', async ({ gallery }) => {
  const group = await gallery.show('Lists', 'oxel-group');
  await group.getByText('Opening hours').click();
  await expect(group.getByText('Mo-Fr')).toBeVisible();
  for (const expanded of [true, false]) {
    await group.evaluate((shown, expanded) => void Object.assign(shown, { expanded }), expanded);
  }
  await expect(group.getByText('Mo-Fr')).toBeHidden();
});
