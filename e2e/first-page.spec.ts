import { expect, test } from './trial';

test('the first page shows without an error and asks no foreign host for anything', async ({
  page,
  application,
  complaints,
  foreignRequests,
}) => {
  await page.goto(application);

  await expect(page.getByTestId('loginButton')).toBeVisible();
  await page.waitForLoadState('networkidle');
  expect(foreignRequests).toEqual([]);
  expect(complaints).toEqual([]);
});
