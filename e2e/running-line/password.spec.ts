import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';
import { arrivedWork } from './arrived-work';
import { serveTimeClock } from './time-clock';
import { press } from './working-day';

test('a password that changed is asked for once, and all that waited arrives in order', async ({
  page,
  application,
  server,
}) => {
  const { world } = server;
  serveTimeClock(server);
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Time clock')).toBeVisible();

  world.accounts.setPassword('R17', 'pä:ss');
  await press(page, 'Stamp');
  const question = page.getByText('Please enter your password:');
  await expect(question).toBeVisible();
  await expect.poll(() => arrivedWork(server)).toEqual([]);
  for (const password of ['typo', 'pä:ss']) {
    await page.getByRole('textbox', { name: 'Password' }).fill(password);
    await page.getByRole('button', { name: 'OK' }).click();
    if (password === 'typo') await expect(page.getByText('Wrong user name or password.')).toBeVisible();
  }
  await expect.poll(() => arrivedWork(server)).toEqual(['time stamp 0', 'time stamp 1', 'time stamp 2']);
  await expect(question).toHaveCount(0);

  await page.reload();
  await press(page, 'Stamp');
  await expect.poll(() => arrivedWork(server).length).toBe(6);
  const { headers } = world.received.all.at(-1)!;
  expect(headers['authorization']).toBe('Basic UjE3OnDDpDpzcw==');
  const stored = await page.evaluate(() => JSON.stringify(localStorage));
  expect(stored).not.toMatch(/pä:ss|UjE3OnDDpDpzcw/);
});
