/*
 * Drives the list and table components on the gallery's Tables page and reads back, through
 * gallery.told(), which events they emitted. The two list tests first scroll to the end, so that
 * they act on rows that were not drawn in the beginning. The table test opens the action menu of
 * one row and checks which row and action are told.
 */
import { expect, test } from './gallery';

test('oxel-virtual-list reaches the last of ten thousand items and draws but a few', async ({
  page,
  gallery,
}) => {
  await gallery.enter('Tables');
  const list = page.locator('oxel-virtual-list');
  await list.scrollIntoViewIfNeeded();
  await expect(list.getByText('Service 1', { exact: true })).toBeVisible();
  await list
    .locator('cdk-virtual-scroll-viewport')
    .evaluate((scroll) => scroll.scrollTo(0, scroll.scrollHeight));
  await expect(list.getByText('Service 10000')).toBeInViewport();
  // The bound is far below ten thousand, so a list that drew all its items would fail here
  // although its last one is in view.
  expect(await list.locator('ion-item').count()).toBeLessThan(40);

  await list.getByText('Service 9999').click();
  expect((await gallery.told())[0]).toContain('selectedItemChanged {"nr":9999');
  const last = list.locator('ion-item-sliding', { hasText: 'Service 10000' });
  await last.press('Delete');
  await expect(last).toHaveCount(0);
});

test('oxel-virtual-list shows what a search finds from its beginning, in rows that hold large texts', async ({
  page,
  gallery,
}) => {
  // Set before the page is entered, so that the list is laid out with the larger text from the
  // start.
  await page.evaluate(() => (document.documentElement.style.fontSize = '150%'));
  await gallery.enter('Tables');
  const list = page.locator('oxel-virtual-list');
  await list.scrollIntoViewIfNeeded();
  const rows = list.locator('cdk-virtual-scroll-viewport');
  await rows.evaluate((scroll) => scroll.scrollTo(0, scroll.scrollHeight));
  await expect(list.getByText('Service 10000')).toBeInViewport();
  // The search is typed while the list stands at its end. The first hit is in view only if the
  // list has gone back to its beginning.
  await list.locator('input').fill('Service 1');
  await expect(list.getByText('Service 1', { exact: true })).toBeInViewport();
  expect((await list.locator('ion-item').first().boundingBox())!.height).toBe(90);
});

test('oxel-data-table offers several actions in a menu', async ({ page, gallery }) => {
  await gallery.enter('Tables');
  const table = page.locator('#few-records');
  // nth counts from zero: this is the second row, which the event names as "index":1.
  await table.getByRole('button', { name: 'Edit, Delete' }).nth(1).click();
  await page.getByRole('dialog', { name: 'Edit, Delete' }).getByText('Delete').click();
  await expect
    .poll(() => gallery.told())
    .toEqual([expect.stringMatching(/actionClick .*"id":"delete".*"index":1/)]);
});
