import type { Page } from '@playwright/test';
import { toLocalIsoSeconds } from '../../src/core/dates/iso-texts';
import type { StandInServer } from '../../server/start-server';
import { startWork } from '../../e2e/running-line/working-day';
import { openSideLine } from '../../e2e/side-line';
import { expect, test } from '../../e2e/trial';

const calls = 60;
const rounds = 5;

/** Other work of this machine makes everything slower: only the best of some tries tells. */
test('a full day in the calendar', async ({ page, application, server }) => {
  test.slow();
  fillDay(server);
  await startWork(page, application, server);
  await openSideLine(page, 'Calendar');
  await expect(page.locator('.event').nth(calls)).toBeAttached();

  const days: number[] = [];
  const languages: number[] = [];
  for (let round = 0; round < rounds; round++) {
    await choose(page, 'week');
    await expect(page.locator('oxel-scheduler-calendar .day')).toHaveCount(7);
    days.push(await drawnAfter(page, () => choose(page, 'day')));
    languages.push(await drawnAfter(page, () => changeLanguage(page, round % 2 ? 'English' : 'Deutsch')));
  }
  console.log(
    `A day of ${calls} calls: the calendar shows it after ${Math.min(...days)} ms, and in another language after ${Math.min(...languages)} ms`,
  );
});

function fillDay({ world: { records } }: StandInServer): void {
  const model = records.find('Task', 17)!;
  for (let place = 10; place < 10 + calls; place++) {
    const TourArrival = toLocalIsoSeconds(new Date(new Date().setHours(0, place * 18, 0)));
    const own = { Nr: 200 + place, Name: `House ${place}`, TourSequence: place, TourArrival, Duration: 15 };
    records.put('Task', { ...model, ...own });
  }
}

async function choose(page: Page, view: 'day' | 'week'): Promise<void> {
  await page.getByTestId('schedulerToggleButton').locator('visible=true').click();
  await page.locator(`oxel-context-menu #${view}`).click();
  await expect(page.locator('oxel-context-menu')).toHaveCount(0);
}

async function changeLanguage(page: Page, language: string): Promise<void> {
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await page.getByTestId('sideMenuComponentSettings').click();
  await page.getByTestId('settingsLocaleSelect').click();
  await page.getByRole('radio', { name: language }).press('Space');
  await page.locator('oxel-settings ion-toolbar oxel-button').first().click();
}

declare global {
  interface Window {
    /** Milliseconds from the last tap to the calendar's new look. */
    calendarDrawn: Promise<number>;
  }
}

async function drawnAfter(page: Page, act: () => Promise<void>): Promise<number> {
  await page.evaluate(noteNextDrawing);
  await act();
  return page.evaluate(() => window.calendarDrawn);
}

/** Runs in the page. */
function noteNextDrawing(): void {
  const root = document.querySelector('oxel-scheduler-calendar')!.shadowRoot!;
  const look = () => root.querySelector('.head')!.textContent;
  const former = look();
  let tapped = 0;
  const noteTap = ({ timeStamp }: Event) => (tapped = timeStamp);
  addEventListener('click', noteTap, { capture: true });
  window.calendarDrawn = new Promise((resolve) => {
    const watch = () => {
      if (look() === former) return void requestAnimationFrame(watch);
      removeEventListener('click', noteTap, { capture: true });
      // What a frame has drawn is on the screen by the next task.
      setTimeout(() => resolve(Math.round(performance.now() - tapped)));
    };
    watch();
  });
}
