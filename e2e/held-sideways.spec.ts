/*
 * Goes through the screens that suffer most when a phone is held sideways and only 360 pixels of
 * height are left. An open keyboard is played by making the viewport lower still, since the
 * trial's browser shows none of its own. The tests walk to a screen with the helpers of the
 * working day and then ask whether the part that matters lies wholly in view, without scrolling
 * for it first.
 */
import type { Locator, Page } from '@playwright/test';
import {
  callCard,
  field,
  press,
  leaveSite,
  nextOfReport,
  openBreakMenu,
  openCall,
  startWork,
} from './running-line/working-day';
import { openSideLine } from './side-line';
import { logIn } from './technician';
import { expect, test } from './trial';

// Holds for each test here. Those that open a keyboard change the height alone and keep the width
// of 740.
test.use({ viewport: { width: 740, height: 360 } });

/** All of it, without a scroll. */
const expectWhole = (part: Locator) => expect(part).toBeInViewport({ ratio: 1 });

test('the way to the settings, the journal and the side menu of a break can be seen', async ({
  page,
  application,
  server,
}) => {
  await page.goto(application);
  await expectWhole(page.getByTestId('loginSettings'));

  await startWork(page, application, server);
  await openSideLine(page, 'Journal');
  await page.getByTestId('oxel-date-select-decrease').click();
  await expectWhole(page.locator('oxel-worker-journal-entry').filter({ hasText: 'Pre-processing time' }));

  await openSideLine(page, 'Route');
  await expect(callCard(page, 'Hallenbad Lindhofen')).toBeVisible();
  await enterAbsence(page, 'Bank');
  // More than one screen may hold this button at the same time, so the visible one is picked.
  await page.getByTestId('rootProcessMenuButton').locator('visible=true').click();
  await expectWhole(page.locator('oxel-side-menu').getByText('Emergency'));
});

test('the last days of a month can be chosen', async ({ page, application, server }) => {
  await startWork(page, application, server);
  await openBreakMenu(page);
  await page.getByRole('button', { name: 'Absence during the day', exact: true }).click();
  // A tap on what is still opening would count as the second one on the menu.
  await expect(page.getByRole('dialog')).toHaveAttribute('aria-label', /./);
  await page.locator('ion-modal .oxel-field').filter({ hasText: 'Date' }).click();
  // The months before and after lie beside it.
  await expectWhole(page.locator('ion-datetime .calendar-month').nth(1).locator('[data-day="28"]').last());
});

test('what is typed can be seen above the keyboard', async ({ page, application, server }) => {
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived');
  await field(page, 'Comment').click();
  // Half of the 360 pixels go to the keyboard.
  await page.setViewportSize({ width: 740, height: 180 });
  // Measures the frame around the input too, so a label or border that is cut off fails as well.
  await expectWhole(page.locator('.oxel-field:visible').filter({ has: field(page, 'Comment') }));
});

test('the customer sees all of the pad that he signs on', async ({ page, application, server }) => {
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');
  await press(page, 'Set off', 'Arrived');
  await leaveSite(page);
  for (const check of ['five minutes', 'covers', 'tool bag']) {
    // Waiting for the text of each check ties the press of OK to that check; otherwise two presses
    // could meet the same one.
    await expect(page.locator('oxel-text:visible').filter({ hasText: check })).toBeVisible();
    await press(page, 'OK');
  }
  await nextOfReport(page).click();
  const pad = page.locator('oxel-signature-pad:visible');
  const steps = page.locator('oxel-stepper:visible');
  await pad.evaluate((pad) => pad.scrollIntoView({ block: 'end' }));
  // Being in the viewport doesn't tell whether something lies on top, so the pad must also begin
  // below the stepper: with a stepper at 50 that is 40 high, at 90 or lower. Both boxes are
  // measured one after the other, and the block is repeated until the scroll has come to rest.
  await expect(async () => {
    const top = (await steps.boundingBox())!;
    expect((await pad.boundingBox())!.y).toBeGreaterThanOrEqual(top.y + top.height);
  }).toPass();
  await expectWhole(pad);
});

test('a pad that comes while the keyboard is open is large enough to sign on', async ({
  page,
  application,
  server,
}) => {
  await logIn(page, application, server);
  await openSideLine(page, 'Elements');
  const secondVisit = page.locator('#followUp');
  const pad = page.locator('oxel-signature-pad.hydrated');
  await secondVisit.click();
  // The old pad must be gone before the height shrinks. The second click then builds a new one
  // that meets the low screen from its start.
  await expect(pad).toHaveCount(0);
  await page.setViewportSize({ width: 740, height: 205 });
  await secondVisit.click();
  // In device pixels, and for good.
  const size = () =>
    pad.evaluate((pad) => (pad as HTMLElement & { getDimensions(): Promise<object> }).getDimensions());
  // The locator matches a hydrated pad only, so the call waits until the component has its
  // methods.
  expect(await size()).toEqual({ width: 524, height: 236 });
});

/** The next step stands on the right, as in every question, and the way out on the left. */
async function enterAbsence(page: Page, reason: string): Promise<void> {
  await openBreakMenu(page);
  await page.getByRole('button', { name: 'Absence', exact: true }).click();
  const question = page.getByRole('alertdialog');
  // Looked up within the question, as the screen behind it may have buttons of the same names.
  const [cancel, ok] = ['Cancel', 'OK'].map((name) => question.getByRole('button', { name }));
  await question.getByRole('textbox').fill(reason);
  // The keyboard takes half of the height.
  await page.setViewportSize({ width: 740, height: 180 });
  await expect(question.getByRole('textbox')).toBeInViewport({ ratio: 0.9 });
  // The keyboard is closed again before the places of the two buttons are compared.
  await page.setViewportSize({ width: 740, height: 360 });
  expect((await cancel.boundingBox())!.x).toBeLessThan((await ok.boundingBox())!.x);
  await ok.click();
  await expect(page.getByTestId('oxel-floating-message')).toContainText('Absence since');
}
