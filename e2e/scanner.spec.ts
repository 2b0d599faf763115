import { rmSync } from 'node:fs';
import { dirname } from 'node:path';
import { cameraShowing, filmOfQrCode } from './camera-picture';
import { expect, test } from './trial';

const address = 'https://server.example/telvaro';
const film = filmOfQrCode(address);

test.use({ launchOptions: cameraShowing(film) });

test.afterAll(() => rmSync(dirname(film), { recursive: true }));

test('the camera reads the address of the server in the login settings, and is free again', async ({
  page,
  application,
  foreignRequests,
}) => {
  await page.addInitScript(() => {
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
    const tracks: MediaStreamTrack[] = [];
    navigator.mediaDevices.getUserMedia = async (constraints) => {
      const stream = await open(constraints);
      tracks.push(...stream.getTracks());
      return stream;
    };
    Object.assign(window, { camera: () => tracks.map(({ readyState }) => readyState) });
  });
  const camera = () => page.evaluate(() => (window as unknown as { camera(): string[] }).camera());

  await page.goto(application);
  await page.getByTestId('loginSettings').click();
  await page.getByTestId('loginSettingsScanQrCodeBtn').click();
  await expect(page.getByTestId('loginSettingsServerUrl').locator('input')).toHaveValue(address);
  await expect(page.locator('oxel-scanner-with-toolbar')).toHaveCount(0);
  await expect(page.locator('oxel-scanner')).toHaveCount(0);
  expect(new Set(await camera())).toEqual(new Set(['ended']));
  // Servers are asked whether they answer, and nobody for anything else.
  expect(foreignRequests.filter((request) => !request.endsWith('/Ping'))).toEqual([]);
});
