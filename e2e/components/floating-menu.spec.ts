import { expect, test } from './gallery';

type Menu = HTMLElement & { open(): Promise<void> };

test('opens over the page, clears the way and tells what was chosen after it has closed', async ({
  page,
  gallery,
}) => {
  const menu = await gallery.show('Frame', 'oxel-floating-menu', { hide: false });
  const main = menu.getByRole('button', { name: 'Break', exact: true }).first();
  const footerButton = page.locator('oxel-footer').getByText('Next');
  await main.tap();
  await expect(main).toHaveAttribute('aria-expanded', 'true');
  await expect(footerButton).toBeHidden();
  await menu.getByText('Traffic jam').tap();
  await expect(menu.getByText('Traffic jam')).toBeHidden();
  await expect(footerButton).toBeVisible();
  expect((await gallery.told()).reverse()).toEqual([
    'floatingMenuOpen true',
    'floatingMenuOpen false',
    expect.stringContaining('floatingMenuItemClick {"id":"traffic"'),
  ]);
});

test('opens silently when it is told to, and is a plain button without a list', async ({ gallery }) => {
  const menu = await gallery.show('Frame', 'oxel-floating-menu', { hide: false });
  const main = menu.locator('button').first();
  await menu.evaluate((shown: Menu) => shown.open());
  await expect(menu.getByText('Traffic jam')).toBeVisible();
  await main.tap();
  await menu.evaluate((shown) => void Object.assign(shown, { buttons: undefined }));
  // By key: a tap would pass for the second of a double tap.
  await main.press('Enter');
  expect((await gallery.told()).reverse()).toEqual([
    'floatingMenuOpen false',
    'floatingMenuButtonClick "click"',
  ]);
});

test('closes by a tap beside it, by the key to leave and by the phone’s own button', async ({
  page,
  gallery,
}) => {
  const menu = await gallery.show('Frame', 'oxel-floating-menu', { hide: false });
  const pressPhoneButton = () =>
    page.evaluate(() => {
      const register = (_priority: number, leave: () => void) => leave();
      document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));
    });
  for (const leave of [
    () => page.touchscreen.tap(20, 200),
    () => page.keyboard.press('Escape'),
    pressPhoneButton,
  ]) {
    await menu.evaluate((shown: Menu) => shown.open());
    await expect(menu.getByText('Traffic jam')).toBeVisible();
    await leave();
    await expect(menu.getByText('Traffic jam')).toBeHidden();
    // A closed menu has no part in it.
    await leave();
  }
  expect(await gallery.told()).toEqual(Array(3).fill('floatingMenuOpen false'));
});

test('keeps its names on the screen, however large a small phone writes', async ({ page, gallery }) => {
  await page.setViewportSize({ width: 320, height: 568 });
  await page.evaluate(() => (document.documentElement.style.fontSize = '150%'));
  const menu = await gallery.show('Frame', 'oxel-floating-menu', { hide: false });
  await menu.evaluate((shown: Menu) => shown.open());
  for (const name of ['Absence during the day', 'Traffic jam'])
    await expect(menu.getByText(name)).toBeInViewport({ ratio: 0.99 });
});

test('closes with a screen that makes room for another, which needs its footer', async ({
  page,
  gallery,
}) => {
  const menu = await gallery.show('Frame', 'oxel-floating-menu', { hide: false });
  const footerButton = page.locator('oxel-footer').getByText('Next');
  await menu.evaluate((shown: Menu) => shown.open());
  await expect(footerButton).toBeHidden();
  await menu.evaluate((shown) => (shown.parentElement!.style.display = 'none'));
  await expect(footerButton).toBeVisible();
});
