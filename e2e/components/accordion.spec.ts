import { expect, test } from './gallery';

test('opens and closes entries one by one and all together', async ({ gallery }) => {
  const accordion = await gallery.show('Lists', 'oxel-accordion', { expanded: true });
  const details = accordion.locator('oxel-accordion-detail');
  const [beverages, dairy] = [details.first(), details.last()];
  await expect(beverages).toBeVisible();
  await expect(dairy).toBeVisible();

  await accordion.getByRole('button', { name: 'Beverages' }).tap();
  await expect(beverages).toBeHidden();
  await expect(dairy).toBeVisible();
  await accordion.getByText('Collapse all').tap();
  await expect(dairy).toBeHidden();
  await accordion.getByText('Expand all').tap();
  await expect(beverages).toBeVisible();
  await expect(accordion.getByRole('button', { name: 'Beverages' })).toHaveAttribute('aria-expanded', 'true');
});

test('keeps two accordions apart, and opens entries that come later', async ({ page, gallery }) => {
  const accordion = await gallery.show('Lists', 'oxel-accordion');
  await accordion.evaluate((shown) => {
    const other = shown.cloneNode(true) as HTMLElement;
    shown.after(Object.assign(other, { expanded: true }));
  });
  const other = page.locator('oxel-accordion.hydrated').nth(1);
  await expect(accordion.locator('oxel-accordion-detail').first()).toBeHidden();
  await expect(other.locator('oxel-accordion-detail').first()).toBeHidden();
  await other.evaluate((shown) => void Object.assign(shown, { itemKeys: ['Beverages'] }));
  await expect(other.locator('oxel-accordion-detail').first()).toBeVisible();
  await expect(other.locator('oxel-accordion-detail').last()).toBeHidden();
  await expect(accordion.locator('oxel-accordion-detail').first()).toBeHidden();
});

test('tells the option chosen for an entry on the document', async ({ page, gallery }) => {
  await gallery.enter('Lists');
  const chosen = page.evaluate(
    () =>
      new Promise((resolve) => {
        const take = (event: Event) => resolve((event as CustomEvent<{ parentId: string }>).detail.parentId);
        document.addEventListener('kvxContextMenuSelection', take, { once: true });
      }),
  );
  const summary = page.locator('oxel-exhibit#oxel-accordion-summary oxel-accordion-summary');
  const menu = summary.getByRole('button', { name: 'Deposit' }).last();
  // Behind an open dialog nobody finds it by its name.
  const button = (await menu.boundingBox())!;
  // Gloves tap twice.
  await menu.dblclick();
  const option = page.getByRole('dialog', { name: 'Deposit' }).locator('ion-item');
  // It opens at the button, which stands at the end of the row.
  const row = (await option.boundingBox())!;
  expect(row.x + row.width).toBeGreaterThan(button.x);
  await option.tap();
  expect(await chosen).toBe('Deposit');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});
