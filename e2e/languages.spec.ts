import { formattingLocaleOf, languages } from '../src/platform/localisation/languages';
import { openCall, openStep, press, startWork } from './running-line/working-day';
import { configurationLink } from './technician';
import { expect, test } from './trial';

test('a link chooses the language, English stands in for what it lacks, and no link reaches other files', async ({
  page,
  application,
  server,
}) => {
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  await page.goto(`${application}#${configurationLink(server, 'R17', 'tr')}`);
  await expect(page.getByRole('button', { name: 'Giris yap' })).toBeVisible();
  await expect(page.getByPlaceholder('ID or E-Mail')).toBeVisible();

  // Going to an address that differs only after the `#` doesn't load the document again, so the
  // blank page in between makes the application start anew.
  await page.goto('about:blank');
  await page.goto(`${application}#${configurationLink(server, 'R17', 'x/../../other')}`);
  await expect(page.getByRole('button', { name: 'Login', exact: true })).toBeVisible();
  expect(asked.filter((url) => url.includes('other'))).toEqual([]);
});

test('the name of a file is shown as it stands, whatever it means to texts and pages', async ({
  page,
  application,
  server,
}) => {
  // Has a placeholder in braces, a `$&`, which `String.replace` would turn into the matched text,
  // and a tag that would make the x bold.
  const name = '{{global_back}} $& <b>x.pdf';
  server.world.records.change('Attachments', 1, { Name: name });
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived', 'Next');
  await openStep(page, 'Services').locator('oxel-button').filter({ hasText: 'Next' }).click();
  const file = page.locator('oxel-attachment-item').filter({ hasText: name });
  await file.getByRole('button', { name: 'Sync' }).click();
  await expect(page.getByText(`File ${name} has been downloaded.`)).toBeVisible();
});

test('the browser names the months in every language', async ({ page }) => {
  const locales = languages.map(({ code }) => formattingLocaleOf(code));
  const months = await page.evaluate(
    (all) => all.map((locale) => new Date(2026, 11).toLocaleDateString(locale, { month: 'long' })),
    locales,
  );
  // Lists the names that aren't made of letters alone, such as `M12`, which can stand in for a
  // month the browser has no name for.
  expect(months.filter((month) => !/^\p{L}+$/u.test(month))).toEqual([]);
  // A fallback to English would pass the pattern above, but would give `December` here.
  expect(months.at(-1)).toBe('decembar');
});
