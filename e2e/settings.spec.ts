import type { Locator, Page } from '@playwright/test';
import type { StandInServer } from '../server/start-server';
import { choose, openSettings } from './settings-page';
import { serveSmallWorkflow } from './small-workflow';
import { configurationLink, enterPassword, laidOutText, logIn, loseNetwork } from './technician';
import { expect, test } from './trial';

// Without network, what was not opened before comes from the device.
test.use({ serviceWorkers: 'allow' });

test.beforeEach(async ({ page, application, server }) => {
  serveSmallWorkflow(server);
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
});

async function openMaintenance(page: Page): Promise<void> {
  await openSettings(page);
  await page.locator('ion-segment-button', { hasText: 'Maintenance options' }).click();
}

const chosen = (page: Page, setting: string): Locator => page.getByTestId(setting).locator('.select-text');
const passwordField = (page: Page, name: string): Locator => page.getByRole('textbox', { name, exact: true });

function uploads({ world }: StandInServer, ending: string): string[] {
  return world.received.all.filter(({ service }) => service.endsWith(ending)).map(({ body }) => body);
}

test('settings take effect at once and stay', async ({ page, application, complaints }) => {
  await openSettings(page);
  await choose(page, 'settingsPictureQualitySelect', 'High');
  await choose(page, 'settingsNavigationAppSelect', 'Bing Maps');
  await choose(page, 'settingsDistanceUnitSelect', 'Miles');
  await choose(page, 'settingsLocaleSelect', 'Deutsch');
  await expect(chosen(page, 'settingsPictureQualitySelect')).toHaveText('Hoch');

  await page.goto('about:blank');
  await page.goto(`${application}#/settings`);
  await expect(chosen(page, 'settingsLocaleSelect')).toContainText('Deutsch');
  await expect(chosen(page, 'settingsPictureQualitySelect')).toHaveText('Hoch');
  await expect(chosen(page, 'settingsNavigationAppSelect')).toHaveText('Bing Maps');
  await expect(chosen(page, 'settingsDistanceUnitSelect')).toHaveText('Meilen');
  await page.getByRole('button', { name: 'Zurück' }).click();
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
  expect(complaints).toEqual([]);
});

test('the notices of others can be read', async ({ page }) => {
  await openSettings(page);
  await page.getByTestId('licenseInfoIcon').click();
  await expect(page.locator('oxel-legal')).toContainText('Permission is hereby granted');
  // The font's own: the build doesn't collect it.
  await expect(page.locator('oxel-legal')).toContainText('SIL OPEN FONT LICENSE');
});

test('another password holds from then on', async ({ page, server }) => {
  await openSettings(page);
  await page.getByTestId('settingsChangePasswordBtn').click();
  const change = async (old: string, next: string, again: string) => {
    await passwordField(page, 'Old password').fill(old);
    await passwordField(page, 'New password').fill(next);
    await passwordField(page, 'Confirm new password').fill(again);
  };
  const confirmation = page.getByTestId('changePasswordConfirmationBtn').getByRole('button');

  await change('wrong', 'sesame', 'sesam');
  await expect(page.getByText('Passwords do not match.')).toBeVisible();
  await expect(confirmation).toBeDisabled();
  await passwordField(page, 'Confirm new password').fill('sesame');
  await expect(page.getByText('Passwords do not match.')).toHaveCount(0);
  await confirmation.click();
  await expect(page.getByText('The old password is wrong.')).toBeVisible();
  await expect(passwordField(page, 'New password')).toHaveValue('');

  await change('demo', 'sesame', 'sesame');
  for (const answer of [{ status: 500 }, { body: { ChangePasswordResponse: {} } }]) {
    server.world.answers.set('ChangePassword', [{ ...answer, applied: false }]);
    // By key: nobody fills in three fields between two taps of a glove.
    await confirmation.press('Enter');
    await expect(page.getByText('Server not reachable')).toBeVisible();
    await expect(page.locator('ion-toast')).toHaveCount(0);
  }
  await expect(passwordField(page, 'New password')).toHaveValue('sesame');
  await confirmation.click();
  await expect(page.getByText('Changed password')).toBeVisible();
  await expect(page.locator('oxel-settings-change-password')).toHaveCount(0);

  const { length } = server.world.received.all;
  await choose(page, 'settingsLocaleSelect', 'Deutsch');
  await expect.poll(() => server.world.received.all[length]?.answer?.status).toBe(200);
});

test('what is open over the settings goes with them', async ({ page, server }) => {
  const dialog = page.locator('oxel-settings-change-password');
  const open = async () => {
    await openSettings(page);
    await page.getByTestId('settingsChangePasswordBtn').click();
    await expect(dialog).toBeVisible();
  };
  await open();
  await page.goBack();
  await expect(dialog).toHaveCount(0);

  await open();
  await page.evaluate((link) => (location.hash = link), configurationLink(server, 'S17'));
  await page.getByRole('button', { name: 'Yes', exact: true }).click();
  await expect(page.getByTestId('loginUsername').locator('input')).toHaveValue('S17');
  await expect(dialog).toHaveCount(0);
});

test('a problem report arrives with its log, or says that it did not', async ({ page, server }) => {
  await openMaintenance(page);
  server.world.answers.set('MobileData', []);
  await page.getByTestId('settingsSendProblem').click();
  await expect(page.getByText('Problem report sent.')).toBeVisible();
  expect(uploads(server, '.txt')).toEqual([expect.stringContaining('login as R17')]);
  expect(uploads(server, '.json').map((text) => JSON.parse(text))).toEqual([
    expect.objectContaining({ _state: expect.anything(), Task: expect.anything() }),
  ]);

  await loseNetwork(page);
  // By key: a tap as quick as this one would pass for the second of a double tap.
  const send = page.getByTestId('settingsSendProblem').getByRole('button');
  await expect(send).toBeEnabled();
  await send.press('Enter');
  await expect(page.getByText('The connection to the server has been reset.')).toBeVisible();
});

test('a reset says what is lost, and leaves the waiting requests in the log', async ({ page, server }) => {
  server.world.answers.set('ConfirmNotification', [{ connection: 'cut', times: 1000 }]);
  await page.getByTestId('rootProcessMenuButton').click();
  await page.getByRole('button', { name: 'Car stock' }).click();
  await page.getByText('Report').click();

  await openMaintenance(page);
  await page.getByTestId('settingsResetDatabase').click();
  await expect(page.getByText('All data and pending requests will be lost.')).toBeVisible();
  await page.getByRole('button', { name: 'No', exact: true }).click();
  await expect(page.getByTestId('settingsResetDatabase').getByRole('button')).toBeEnabled();
  await page.getByTestId('settingsResetDatabase').click();
  await page.getByRole('button', { name: 'Yes', exact: true }).click();

  await page.getByTestId('loginButton').waitFor();
  await page.reload();
  await enterPassword(page, 'demo');
  await expect(laidOutText(page, 'Good morning')).toBeVisible();
  await openMaintenance(page);
  await page.getByTestId('settingsSendProblem').click();
  await expect(page.getByText('Problem report sent.')).toBeVisible();
  expect(uploads(server, '.txt')[0]).toMatch(/"ws":"ConfirmNotification","body":"[^"]/);
});

test('on a wide screen, choosing other work leaves the settings', async ({ page }) => {
  await page.setViewportSize({ width: 1180, height: 820 });
  await page.getByTestId('sideMenuComponentSettings').click();
  await expect(page.getByTestId('settingsLocaleSelect')).toBeVisible();
  await page.getByRole('button', { name: 'Car stock' }).click();
  await expect(laidOutText(page, 'Twelve seals')).toBeVisible();
  await expect(page.locator('oxel-settings')).toHaveCount(0);

  await page.getByTestId('sideMenuComponentSettings').click();
  await page.getByRole('button', { name: 'Car stock' }).click();
  await expect(laidOutText(page, 'Twelve seals')).toBeVisible();
});
