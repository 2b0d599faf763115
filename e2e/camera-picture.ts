import bwip from 'bwip-js/node';
import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium } from '../scripts/chromium.mjs';

const width = 640;
const height = 480;

/** Lets the browser play the film in place of a camera's picture. */
export function cameraShowing(film: string) {
  return {
    executablePath: findChromium(),
    args: [
      '--no-sandbox',
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      `--use-file-for-fake-video-capture=${film}`,
    ],
  };
}

/** A film in which a QR code is held still before the camera, for browsers that play one in its place. */
export function filmOfQrCode(text: string, pointSize = 10): string {
  const [{ pixs, pixx }] = bwip.raw({ bcid: 'qrcode', text }) as unknown as [
    { pixs: number[]; pixx: number },
  ];
  const left = (width - pixx * pointSize) / 2;
  const top = (height - pixx * pointSize) / 2;
  const brightness = Buffer.alloc(width * height, 235);
  pixs.forEach((isDark, index) => {
    if (!isDark) return;
    const x = left + (index % pixx) * pointSize;
    const y = top + Math.floor(index / pixx) * pointSize;
    for (let row = y; row < y + pointSize; row++)
      brightness.fill(16, row * width + x, row * width + x + pointSize);
  });
  const grey = Buffer.alloc((width * height) / 2, 128);
  const frame = Buffer.concat([Buffer.from('FRAME\n'), brightness, grey]);
  const header = Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\n`);
  const film = join(mkdtempSync(join(tmpdir(), 'oxel-camera-')), 'code.y4m');
  writeFileSync(film, Buffer.concat([header, frame, frame]));
  return film;
}
