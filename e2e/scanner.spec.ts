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

test('the light asked for at once comes with the camera, and it is told when the camera is taken away', async ({
  page,
  application,
}) => {
  await page.addInitScript(() => {
    const track = document.createElement('canvas').captureStream().getVideoTracks()[0];
    const lights: unknown[] = [];
    track.applyConstraints = async (constraints) => void lights.push(constraints?.advanced);
    const opened = new Promise((open) => Object.assign(window, { open, track, lights }));
    navigator.mediaDevices.enumerateDevices = async () => [];
    navigator.mediaDevices.getUserMedia = async () => {
      await opened;
      return new MediaStream([track]);
    };
  });
  await page.goto(application);
  await page.getByTestId('loginSettings').click();
  await page.getByTestId('loginSettingsScanQrCodeBtn').click();
  await page.locator('oxel-scanner.hydrated').waitFor();
  await page.getByTestId('scannerTorch').click();
  await expect(page.getByTestId('scannerTorch')).toHaveAttribute('aria-pressed', 'true');
  await page.evaluate('open()');
  await expect.poll(() => page.evaluate('lights')).toEqual([[{ torch: true }]]);

  await page.evaluate("track.dispatchEvent(new Event('ended'))");
  await expect(page.locator('oxel-scanner')).toHaveText('Unable to initialize Camera');
});
