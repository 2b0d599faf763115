import type { Page } from '@playwright/test';
import { startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { loseNetwork } from '../technician';
import { expect, test } from '../trial';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

const entries = (page: Page) => page.locator('oxel-worker-journal-entry');
const before = (page: Page) => page.getByTestId('oxel-date-select-decrease').click();
const submit = (page: Page) => page.getByTestId('workerJournalSubmit').getByRole('button');

/** The names of these zones count the other way. */
function zoneBesideOffice(hours: number): string {
  const office = -new Date().getTimezoneOffset() / 60;
  const ahead = office + hours;
  return `Etc/GMT${ahead > 0 ? '-' : '+'}${Math.abs(ahead)}`;
}

test.beforeEach(async ({ page, application, server }) => {
  await startWork(page, application, server);
});

test('a day is corrected and handed in, with both its tours', async ({ page, server }) => {
  await openSideLine(page, 'Journal');
  await expect(page.getByText("Today's entries cannot be sent")).toBeVisible();
  await before(page);
  await expect(entries(page).first()).toContainText('Pre-processing time');
  await expect(entries(page).last()).toContainText('Post-processing time');

  await page.getByTestId('workerJournalSummaryEntryEdit').click();
  await page.getByTestId('workerJournalDistanceInput').locator('input').fill('12.5');
  await page.getByTestId('workerJournalDistanceEditOK').click();
  await expect(page.getByTestId('workerJournalSummaryEntry')).toContainText(/46\.2\s\/\s12\.5\skm/);

  await submit(page).click();
  await expect(page.getByText('Journal: Send 10 entries')).toBeVisible();
  await expect(submit(page)).toBeHidden();
  await page.getByTestId('workerJournalTourSelect').click();
  await page.getByRole('radio', { name: 'Route 2' }).click();
  await expect(page.getByText('Journal: Send 5 entries')).toBeVisible();

  const bodies = server.world.received.all.filter(({ service }) => service === 'MobileSetWorkerJournal');
  expect(bodies).toHaveLength(1);
  const { Entries } = JSON.parse(bodies[0].body) as { Entries: Record<string, unknown>[] };
  expect(Entries).toHaveLength(15);
  expect(Entries.find(({ Nr }) => Nr === 110)).toMatchObject({
    ReportedDistance: 12500,
    Modified: expect.stringMatching(/^\d{4}-\d\d-\d\dT[\d:]{8}\.\d{3}Z$/),
  });
});

for (const [side, hours] of [
  ['east', 1],
  ['west', -1],
] as const) {
  test.describe(`one hour ${side} of the office`, () => {
    test.use({ timezoneId: zoneBesideOffice(hours) });

    test('the journal has the days of the office, and hands them in', async ({ page, server }) => {
      const datesOf = (list: readonly { Nr?: number; Date?: string | null }[]) =>
        list.map(({ Nr, Date: date }) => [Nr, Date.parse(date ?? '')]);
      const ofYesterday = datesOf(server.world.journal).filter(([nr = 0]) => nr > 100 && nr < 300);
      await openSideLine(page, 'Journal');
      await before(page);
      await submit(page).click();
      await expect(page.getByText('Journal: Send 10 entries')).toBeVisible();
      const { body } = server.world.received.all.find(({ service }) => service === 'MobileSetWorkerJournal')!;
      expect(datesOf(JSON.parse(body).Entries)).toEqual(ofYesterday);
    });
  });
}

test('a day without closing time, and one that can’t be fetched, say so', async ({ page }) => {
  await openSideLine(page, 'Journal');
  await before(page);
  await before(page);
  await expect(page.getByText('Closing time has not been reported')).toBeVisible();
  await expect(submit(page)).toBeDisabled();
  await expect(page.getByTestId('workerJournalSummaryEntryEdit')).toBeHidden();

  await loseNetwork(page);
  await before(page);
  await expect(page.getByTestId('workerJournalFailure')).toBeVisible();
  await expect(page.getByText('No entries found')).toBeHidden();
  await page.context().setOffline(false);
  await page.getByTestId('workerJournalForceRefresh').locator('visible=true').click();
  await expect(page.getByText('No entries found')).toBeVisible();
  await expect(page.getByTestId('workerJournalFailure')).toBeHidden();
});
