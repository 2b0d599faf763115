import { type Locator } from '@playwright/test';
import { expect, test } from './gallery';

const day = (date: string) => new Date(`${date}T00:00:00`).getTime();

/** Shows the week around Wednesday, 16 July 2025, with the entries given. */
async function showWeek(calendar: Locator, entries: readonly object[]): Promise<void> {
  await calendar.evaluate(
    (shown, { entries, wednesday }) =>
      void Object.assign(shown, {
        view: 'week',
        selectedDate: new Date(wednesday),
        synchronizedPeriod: { startDate: new Date(wednesday), endDate: new Date(wednesday) },
        events: entries.map((entry) => ({ ...entry, start: new Date((entry as { start: number }).start) })),
      }),
    { entries, wednesday: day('2025-07-16') },
  );
}

function countLines(element: Element): number {
  const text = document.createRange();
  text.selectNodeContents(element);
  return text.getClientRects().length;
}

const hours = 3_600_000;
const call = { id: '7', start: day('2025-07-16') + 8.5 * hours, duration: 30, text: '<b>Pump</b>' };
const absence = (date: string, text: string) => ({
  id: text,
  start: day(date),
  duration: 1440,
  text,
  allDay: true,
});

test('oxel-scheduler-calendar puts each entry at its time of its day and tells which one was tapped', async ({
  gallery,
}) => {
  const calendar = await gallery.show('Day', 'oxel-scheduler-calendar', { zoom: 32 });
  await showWeek(calendar, [call]);
  const block = calendar.getByRole('group', { name: '16 July 2025' }).getByRole('button');
  await expect(block).toHaveCSS('top', '272px');
  await expect(block).toContainText('<b>Pump</b>');
  await block.click();
  await block.press('Enter');
  expect(await gallery.told()).toEqual(
    Array(2).fill(expect.stringContaining('schedulerEventClick {"id":"7"')),
  );

  await calendar.evaluate((shown) => void Object.assign(shown, { zoom: 10 }));
  await expect(block).toHaveCSS('top', '213px');
});

for (const [view, size] of [
  ['week', '130%'],
  ['threeDays', '200%'],
])
  test(`oxel-scheduler-calendar cuts no time where the phone writes at ${size}`, async ({
    page,
    gallery,
  }) => {
    await page.setViewportSize({ width: 360, height: 640 });
    await page.evaluate((size) => (document.documentElement.style.fontSize = size), size);
    const calendar = await gallery.show('Day', 'oxel-scheduler-calendar');
    await showWeek(calendar, [call]);
    await calendar.evaluate((shown, view) => void Object.assign(shown, { view }), view);
    const words = calendar.locator('.words');
    await expect(words).toHaveCount(1);
    await expect.poll(() => words.evaluate((line) => line.scrollWidth - line.clientWidth)).toBe(0);
    const hour = calendar.locator('.time-line').getByText('08:00');
    expect(await hour.evaluate(countLines)).toBe(1);
  });

test('oxel-scheduler-calendar ends with its last hour, however long an entry takes', async ({ gallery }) => {
  const calendar = await gallery.show('Day', 'oxel-scheduler-calendar');
  const height = () => calendar.locator('.hours').evaluate((hours) => hours.scrollHeight);
  await showWeek(calendar, [call]);
  await expect(calendar.locator('.event')).toHaveCount(1);
  const usual = await height();
  await showWeek(calendar, [call, { ...call, id: '8', duration: 4320 }]);
  await expect(calendar.locator('.event')).toHaveCount(2);
  expect(await height()).toBe(usual);
});

test('oxel-scheduler-calendar turns its pages', async ({ gallery }) => {
  const calendar = await gallery.show('Day', 'oxel-scheduler-calendar');
  await showWeek(calendar, []);
  const firstDay = calendar.locator('.column').first();
  await expect(firstDay).toHaveAttribute('data-column-date', '2025-07-14');
  await calendar.getByRole('button', { name: '21 July 2025' }).click();
  await expect(firstDay).toHaveAttribute('data-column-date', '2025-07-21');
  await calendar.getByRole('button', { name: '14 July 2025' }).click();
  await expect(firstDay).toHaveAttribute('data-column-date', '2025-07-14');
  await calendar.getByRole('button', { name: 'today' }).click();
  await expect(calendar.locator('.today')).toBeVisible();
});

test('oxel-scheduler-calendar turns to the next day also when midnight has passed meanwhile', async ({
  page,
  gallery,
}) => {
  await page.clock.install({ time: new Date('2025-07-16T23:58:00') });
  const calendar = await gallery.show('Day', 'oxel-scheduler-calendar', {
    view: 'day',
    selectedDate: undefined,
  });
  await expect(calendar.locator('.today')).toContainText('16 July');
  await page.clock.fastForward('05:00');
  await expect(calendar.locator('.today')).toHaveCount(0);
  await calendar.getByRole('button', { name: '17 July 2025' }).click();
  await expect(calendar.locator('.today')).toContainText('17 July');
});

test('oxel-scheduler-calendar keeps a band for absences only where there is one to see', async ({
  gallery,
}) => {
  const calendar = await gallery.show('Day', 'oxel-scheduler-calendar');
  await showWeek(calendar, [absence('2025-07-21', 'Training')]);
  await expect(calendar.locator('.all-day')).toHaveCount(0);
  await expect(calendar.locator('.out-of-sync')).toHaveCount(6);

  await showWeek(
    calendar,
    ['Training', 'Holiday', 'Illness'].map((text) => absence('2025-07-18', text)),
  );
  await expect(calendar.locator('.all-day button')).toHaveText(['Training', 'Holiday']);
  await expect(calendar.locator('.out-of-sync')).toHaveCount(5);
  await calendar.getByRole('button', { name: 'Holiday' }).click();
  expect((await gallery.told())[0]).toContain('"text":"Holiday"');
});
