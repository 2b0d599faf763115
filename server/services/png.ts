/*
 * Writes a square PNG by hand: it asks the caller for a palette number per pixel, compresses the
 * rows and wraps everything in the chunks that the format demands, in their fixed order.
 */
import { crc32, deflateSync } from 'node:zlib';

export type Colour = readonly [red: number, green: number, blue: number];

const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
/**
 * Bit depth 8 and colour type 3, then the standard compression and filter methods and no
 * interlacing.
 */
const oneBytePerPixelFromPalette = [8, 3, 0, 0, 0];

/** A square picture: every pixel is the palette's colour of the number that `paint` gives. */
export function pngImage(
  size: number,
  palette: readonly Colour[],
  paint: (x: number, y: number) => number,
): Buffer {
  // Each row has one byte more in front for its filter, left at 0 for none. With size 256, pixel
  // (0, 1) is at 257 + 1 = 258.
  const rows = Buffer.alloc(size * (size + 1));
  for (let y = 0; y < size; y++) {
    for (let x = 0; x < size; x++) rows[y * (size + 1) + 1 + x] = paint(x, y);
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(size, 0);
  header.writeUInt32BE(size, 4);
  header.set(oneBytePerPixelFromPalette, 8);
  return Buffer.concat([
    signature,
    chunk('IHDR', header),
    chunk('PLTE', Buffer.from(palette.flat())),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function chunk(type: string, data: Buffer): Buffer {
  // The checksum covers type and data but not the length.
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const length = Buffer.alloc(4);
  const checksum = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  checksum.writeUInt32BE(crc32(body));
  return Buffer.concat([length, body, checksum]);
}
