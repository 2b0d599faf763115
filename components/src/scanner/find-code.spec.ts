import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import bwip from 'bwip-js/node';
import { prepareZXingModule } from 'zxing-wasm/reader';
import { findCode } from './find-code';

beforeAll(async () => {
  const wasm = createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm');
  prepareZXingModule({ overrides: { wasmBinary: (await readFile(wasm)).buffer as ArrayBuffer } });
});

it.each([
  ['azteccode', 'https://server.example', 'https://server.example'],
  ['rationalizedCodabar', 'A40156B', 'A40156B'],
  ['code39', 'WP-7 0148', 'WP-7 0148'],
  ['code39', 'WP/A7', 'WP/A7'],
  ['code93', 'WP-7 0148', 'WP-7 0148'],
  ['code128', 'WP-7 0148 22B', 'WP-7 0148 22B'],
  ['datamatrix', 'GLRD 22', 'GLRD 22'],
  ['ean8', '96385074', '96385074'],
  ['ean13', '4006381333931', '4006381333931'],
  ['interleaved2of5', '12345670', '12345670'],
  ['maxicode', 'Pump 7', 'Pump 7'],
  ['pdf417', 'Pump 7, Lindhofen', 'Pump 7, Lindhofen'],
  ['qrcode', 'https://server.example', 'https://server.example'],
  ['databaromni', '(01)24012345678905', '24012345678905'],
  ['databarexpanded', '(01)09521234543213(3103)000123', '01095212345432133103000123'],
  ['upca', '036000291452', '036000291452'],
  ['upce', '01234565', '01234565'],
  // The figures that may follow the code of a shop are no part of its number.
  ['ean13', '4006381333931 12', '4006381333931'],
])('reads %s from a picture of "%s"', async (bcid, text, read) => {
  const options = { scale: 3, padding: 10, backgroundcolor: 'ffffff', includecheck: bcid === 'code93' };
  const picture = await bwip.toBuffer({ bcid, text, ...options });
  expect((await findCode(new Blob([new Uint8Array(picture)])))?.text).toBe(read);
});

it('finds nothing where there is nothing', async () => {
  const picture = {
    data: new Uint8ClampedArray(64 * 64 * 4).fill(255),
    width: 64,
    height: 64,
    colorSpace: 'srgb',
  };
  expect(await findCode(picture as ImageData)).toBeUndefined();
});
