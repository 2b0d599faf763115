import { type Colour, pngImage } from './png';

const size = 112;
const palette: readonly Colour[] = [
  [255, 255, 255],
  [176, 58, 46],
  [56, 118, 82],
  [212, 160, 40],
];
const [paper, red, green, gold] = palette.keys();

type Paint = (x: number, y: number) => number;

/** Six bottles that look out of a crate. */
const crate: Paint = (x, y) => {
  if (x < 12 || x > 99 || y > 95) return paper;
  if (y > 44) return y > 58 && y < 66 && x > 36 && x < 76 ? paper : red;
  return y > 20 && x % 15 > 5 ? green : paper;
};

const bottle: Paint = (x, y) => {
  const half = y < 40 ? 7 : Math.min(19, 7 + (y - 40));
  if (y < 8 || y > 104 || Math.abs(x - 56) > half) return paper;
  return y < 14 || (y > 66 && y < 84) ? gold : green;
};

const pictures: Readonly<Record<string, Paint>> = { CRATE: crate, BOTTLE: bottle };

/** The picture of a deposit article; not every article has one. */
export function articlePicture(path: string): Buffer | undefined {
  const id = /^\/articles\/(\w+)\.png$/.exec(path)?.[1] ?? '';
  return Object.hasOwn(pictures, id) ? pngImage(size, palette, pictures[id]) : undefined;
}
