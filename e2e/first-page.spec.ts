import { expect, test } from './trial';

test('the first page shows without an error and asks no foreign host for anything', async ({
  page,
  application,
  complaints,
}) => {
  const foreign: string[] = [];
  page.on('request', (request) => {
    if (!request.url().startsWith(application) && !/^(data|blob):/.test(request.url()))
      foreign.push(request.url());
  });

  await page.goto(application);

  await expect(page.locator('oxel-root')).toBeVisible();
  await page.waitForLoadState('networkidle');
  expect(foreign).toEqual([]);
  expect(complaints).toEqual([]);
});
