import type { Page } from '@playwright/test';
import { addDays, set, startOfToday } from 'date-fns';
import { toLocalIsoSeconds } from '../../src/core/dates/iso-texts';
import { timeOfDay } from '../../server/demo/demo-days';
import type { StandInServer } from '../../server/start-server';
import { button, callCard, openCall, press, startWork } from '../running-line/working-day';
import { openSideLine } from '../side-line';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';

const at = (day: number, hours: number, minutes = 0) => set(addDays(startOfToday(), day), { hours, minutes });
const bar = (page: Page) => page.getByTestId('oxel-floating-message');

/** A later day than the one that is shown. */
async function pickDay(page: Page, day: Date): Promise<void> {
  const calendar = page.locator('ion-datetime');
  if (day.getDate() === 1) await calendar.locator('.calendar-next-prev ion-button').last().click();
  const [date, month] = [day.getDate(), day.getMonth() + 1];
  await calendar.locator(`.calendar-day[data-day="${date}"][data-month="${month}"]:visible`).click();
}

/** What was reported, and when: "time stamp 0 at 25 00:10". */
function reports({ world }: StandInServer): string[] {
  const element = (body: string, name: string) => new RegExp(`<${name}>(.*?)</${name}>`).exec(body)?.[1];
  const services = ['MobileSendTimeStamp', 'MobileSetCallState', 'Break'];
  return world.received.all
    .filter(({ service }) => services.includes(service))
    .map(({ service, body }) => {
      const kind = element(body, 'State') ?? element(body, 'Type');
      const time = ['Begin', 'TimeStamp', 'Timestamp'].map((name) => element(body, name)).find(Boolean);
      return `${service} ${kind} ${time?.slice(8, 16)}`;
    });
}

const on = (time: Date) => toLocalIsoSeconds(time).slice(8, 16);

test('a night’s work is reported as it happens, also when it begins after midnight', async ({
  page,
  application,
  server,
}) => {
  const { records } = server.world;
  const night = { Begin: timeOfDay('22:00'), End: timeOfDay('06:00') };
  for (const tour of [7, 8]) records.change('TourData', tour, night);
  for (const [call, hour] of [17, 18, 21].map((nr, place) => [nr, 2 + place]))
    records.change('Task', call, { TourArrival: toLocalIsoSeconds(at(1, hour)) });
  records.change('Task', 20, { TourArrival: toLocalIsoSeconds(at(0, 23, 10)) });
  const planned = toLocalIsoSeconds(at(1, 0, 30));
  records.change('Interruption', 900, { reihenfolge: 1, Start: planned, Arrival: planned });
  records.remove('Interruption', 901);

  await page.clock.install({ time: at(1, 0, 10) });
  await logIn(page, application, server);
  await press(page, 'Start work');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
  await page.clock.fastForward('01:10:00');
  await openSideLine(page, 'Coming days');
  await page.locator('oxel-pause-card:visible').getByText('Collect spare parts').click();
  await page.getByTestId('interruption-modal-edit-submit').click();
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off');
  await expect(button(page, 'Arrived')).toBeVisible();
  await expect
    .poll(() => reports(server))
    .toEqual([
      `MobileSendTimeStamp 0 ${on(at(1, 0, 10))}`,
      `Break 7 ${on(at(1, 0, 30))}`,
      `MobileSetCallState 4 ${on(at(1, 1, 20))}`,
    ]);
});

test('a traffic jam that was forgotten overnight is asked for, and another one begins', async ({
  page,
  application,
  server,
}) => {
  const beginJam = async () => {
    await openSideLine(page, 'Break');
    await page.getByRole('button', { name: 'Traffic jam', exact: true }).click();
  };
  await page.clock.install({ time: at(0, 12) });
  await startWork(page, application, server);
  await beginJam();
  await expect(bar(page)).toContainText('Traffic jam since');
  await page.clock.fastForward('19:30:00');
  await expect(bar(page)).toContainText('19 Hrs');

  await beginJam();
  await page.getByTestId('break-modal-submit').click();
  // It proposes the last report.
  await pickDay(page, at(1, 7));
  await page.getByTestId('dateTimePickerConfirm').click();
  await expect(bar(page)).toContainText(/since \d+ Sec/);
  await expect
    .poll(() => reports(server))
    .toEqual([
      `MobileSendTimeStamp 0 ${on(at(0, 12))}`,
      `MobileSendTimeStamp 3 ${on(at(0, 12))}`,
      `MobileSendTimeStamp 4 ${on(at(0, 12, 1))}`,
      `MobileSendTimeStamp 3 ${on(at(1, 7, 30))}`,
    ]);
});

test('a forgotten end of work has no hours of the night, ends what runs, and gives way to today’s tour', async ({
  page,
  application,
  server,
}) => {
  await page.clock.install({ time: at(0, 15) });
  await startWork(page, application, server);
  await page.clock.fastForward('40:00');
  await openSideLine(page, 'Break');
  await page.getByRole('button', { name: 'Traffic jam', exact: true }).click();
  await expect(bar(page)).toContainText('Traffic jam since');
  await page.clock.fastForward('15:50:00');

  await press(page, 'End of work');
  await page.getByRole('button', { name: 'Yes' }).click();
  await page.getByTestId('dateTimePickerConfirm').click();
  await expect(button(page, 'Done')).toBeVisible();
  await expect(bar(page)).toHaveCount(0);
  await expect
    .poll(() => reports(server))
    .toEqual([
      `MobileSendTimeStamp 0 ${on(at(0, 15))}`,
      ...[3, 4, 5].map((type) => `MobileSendTimeStamp ${type} ${on(at(0, 15, 40))}`),
    ]);
  await press(page, 'Done');
  await expect(laidOutText(page, '2 calls today')).toBeVisible();
});

test('a day that nobody began gives way to the next one and its tour', async ({
  page,
  application,
  server,
}) => {
  await page.clock.install({ time: at(0, 16) });
  await logIn(page, application, server);
  await expect(laidOutText(page, '4 calls today')).toBeVisible();
  await page.clock.fastForward('15:30:00');
  await expect(laidOutText(page, '2 calls today')).toBeVisible();
  await press(page, 'Start work');
  await expect.poll(() => reports(server)).toEqual([`MobileSendTimeStamp 0 ${on(at(1, 7, 30))}`]);
  expect([7, 8].map((nr) => server.world.records.find('TourData', nr)?.Status)).toEqual([1, 17]);
});
