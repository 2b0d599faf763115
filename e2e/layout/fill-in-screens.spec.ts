import type { Page } from '@playwright/test';
import type { StandInServer } from '../../server/start-server';
import { laidOutText, logIn } from '../technician';
import { expect, test } from '../trial';
import { serveRepairWorkflow } from './repair-workflow';

// The workflow is put in place before the login, so that the first screen to appear is already one
// of its own.
test.beforeEach(async ({ page, application, server }) => {
  serveRepairWorkflow(server);
  await logIn(page, application, server);
});

/** Dialogs hold buttons too: what finishes a screen stands at its foot. */
const finish = (page: Page, name: string) =>
  page.locator('oxel-footer oxel-button').filter({ hasText: name }).locator('button');

async function fillInReason(page: Page): Promise<void> {
  await page.locator('#reason input').fill('Leak');
  await page.locator('#pressure input').fill('2.5');
  await page.locator('#part').click();
  await page.getByRole('radio', { name: 'Pump' }).click();
  // A click turns the tick round, so this needs a form where it isn't set yet; on a filled one it
  // would take the tick away.
  await page.locator('#tested').click();
}

async function goToCall(page: Page): Promise<void> {
  await fillInReason(page);
  await finish(page, 'Next').click();
  await finish(page, 'Right').click();
  // Yes leads back to an empty form for the reason, which is why it is filled in twice; the second
  // Next goes on to the call.
  await page.getByRole('button', { name: 'Yes' }).click();
  await fillInReason(page);
  await finish(page, 'Next').click();
}

test('a screen goes on once all is filled in, and the next one knows what was said', async ({
  page,
  complaints,
}) => {
  const next = finish(page, 'Next');
  const required = page.getByText('This field is required.');
  await expect(next).toHaveAttribute('disabled');
  await expect(required).toHaveCount(0);

  // Moving on to the pressure leaves the reason empty, and this alone brings up the message. The
  // part is still missing too, but nobody has been there, so the count stays 1.
  await page.locator('#reason input').focus();
  await page.locator('#pressure input').fill('600');
  await expect(required).toHaveCount(1);
  await expect(page.getByText('The maximum value of 480 is exceeded.')).toBeVisible();

  await fillInReason(page);
  await next.click();
  await expect(laidOutText(page, 'Leak, 2.5 bar, pump')).toBeVisible();

  await finish(page, 'Right').click();
  await page.getByRole('button', { name: 'No' }).click();
  // The text behind the question could be found while it is still open, so its end is awaited
  // first.
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await expect(laidOutText(page, 'Leak')).toBeVisible();
  await finish(page, 'Right').click();
  await page.getByRole('button', { name: 'Yes' }).click();

  // The screen was kept for this; what was typed the first time is not.
  await expect(page.locator('#reason input')).toHaveValue('');
  await expect(page.locator('#tested')).not.toBeChecked();
  expect(complaints).toEqual([]);
});

test('a choice is wrong only when it was left, not while it is being made', async ({ page }) => {
  const frame = page.locator('.oxel-field').filter({ has: page.locator('#part') });
  // The frame is blue while the choice has the focus and red once it was left without a value.
  const [blue, red] = ['rgb(10, 76, 156)', 'rgb(159, 7, 39)'];
  await page.locator('#part').click();
  // Once it stands still it has the focus.
  await expect(page.locator('ion-popover:focus-within')).toBeVisible();
  await expect(frame).toHaveCSS('outline-color', blue);
  // Closes the list with nothing chosen.
  await page.keyboard.press('Escape');
  await expect(frame).toHaveCSS('outline-color', red);
});

test('only what was changed reaches the server, as the type of its field', async ({ page, server }) => {
  await goToCall(page);
  await page.locator('#FloorNumber input').fill('-2');
  await page.locator('#Comment textarea').fill('Seal replaced');
  await finish(page, 'Next').click();
  // The update of a call has no place for it: it goes with the rest.
  await page.locator('#ContactPerson input').fill('Ms Blum');
  await finish(page, 'Save').click();
  const changes = { FloorNumber: -2, Comment: 'Seal replaced', ContactPerson: 'Ms Blum' };
  // The floor must come as the number -2, not as text, and a field that was merely shown would
  // fail the comparison as an extra key. The list has one entry, so what was typed on both screens
  // arrives as one change.
  await expect.poll(() => changesOfCalls(server)).toEqual([changes]);
  expect(server.world.received.all.map(({ service }) => service)).not.toContain('MobileUpdateCall');
});

test('a date is chosen with a tap on its field and one on the day', async ({ page }) => {
  await goToCall(page);
  const field = page.getByRole('button', { name: 'Appointment' });
  await field.click();
  // The month before comes first in the calendar, so the second is the one in view. A 9th exists
  // in whichever month the trial runs.
  const day = page.locator('ion-datetime .calendar-month:nth-of-type(2) .calendar-day[data-day="9"]');
  // Once it stands still it has the focus.
  await expect(page.locator('ion-popover:focus')).toBeVisible();
  // With `click` the trial scrolls to the day first, and the calendar turns to another month.
  const { x, y, width, height } = (await day.boundingBox())!;
  await page.mouse.click(x + width / 2, y + height / 2);
  await expect(page.locator('ion-datetime')).toHaveCount(0);
  // The day stands first and with two digits.
  await expect(field).toContainText('09/');
});

test('what is written grows with the size of text set on the phone', async ({ page }) => {
  const sizes = () =>
    page.evaluate(() => {
      const texts = document.querySelectorAll('#reason, #tested, oxel-label-ion.hydrated');
      // A search from the document doesn't reach into a shadow root, so the button inside is
      // fetched by a step of its own.
      const button = document
        .querySelector('oxel-footer oxel-button')
        ?.shadowRoot?.querySelector('ion-button');
      return [...texts, button!].map((text) => parseFloat(getComputedStyle(text).fontSize));
    });
  // The sizes are read without waiting, so the form has to be there before.
  await expect(page.locator('#reason input')).toBeVisible();
  const usual = await sizes();
  await page.addStyleTag({ content: 'html { font-size: 130% }' });
  // A text of 16 pixels must grow to 20.8, give or take less than 0.05; one with a fixed size
  // would stay at 16 and fail.
  expect(await sizes()).toEqual(usual.map((size) => expect.closeTo(size * 1.3, 1)));
});

test('a field stays in sight while the keyboard opens below it', async ({ page }) => {
  await goToCall(page);
  const field = page.locator('#Comment textarea');
  await field.click();
  // The lower viewport stands for the keyboard, which opens when the field already has the focus.
  await page.setViewportSize({ width: 412, height: 400 });
  await expect(field).toBeInViewport({ ratio: 1 });
});

test('a refused call stays open, a second press sends nothing twice', async ({ page, server }) => {
  await goToCall(page);
  await finish(page, 'Next').click();
  await page.locator('#Phone input').fill('05999 1');
  // The answers are used up in order: the first save is refused, the second accepted after 200
  // milliseconds. That delay keeps the request under way while the second press of the double
  // click comes.
  server.world.answers.set('MobileUpdateCall', [
    { result: 1, fields: { Info: 'Not <b>so</b>', PropertyErrors: { CustomerPhone: ['too short'] } } },
    { delay: 200 },
  ]);

  await finish(page, 'Save').click();
  // The tags must be readable as text, not turn the word bold.
  await expect(page.locator('ion-alert')).toContainText('Not <b>so</b>');
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page.locator('#Phone input')).toHaveValue('05999 1');

  await finish(page, 'Save').click({ clickCount: 2 });
  await expect(laidOutText(page, 'All done')).toBeVisible();
  // One refused and one accepted; a double click that sent twice would make it three.
  expect(server.world.received.all.filter(({ service }) => service === 'MobileUpdateCall')).toHaveLength(2);
});

/** What synchronisations have told the server of calls. */
function changesOfCalls({ world }: StandInServer): unknown[] {
  // From `{"Entities":{"Task":{"Changes":{"7":{"FloorNumber":-2}}}}}` comes `[{ FloorNumber: -2
  // }]`. The keys are dropped, and a synchronisation without changes to calls adds nothing.
  return world.received.all
    .filter(({ service }) => service === 'MobileData')
    .flatMap(({ body }) => Object.values(JSON.parse(body).Entities?.Task?.Changes ?? {}));
}
