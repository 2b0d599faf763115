/*
 * Draws a made-up town map for the tile that an XML message asks for. The tile's place turns into
 * pixel coordinates of one endless plane, and each pixel's colour is computed from these alone. So
 * neighbouring tiles fit together and the same request gives the same picture, with no state kept.
 * The zoom shows only in the label.
 */
import { FormatError } from '../messages/format-error';
import { parseXml } from '../messages/xml-element';
import { type Colour, pngImage } from './png';

const tileSize = 256;

const palette: readonly Colour[] = [
  [247, 248, 244],
  [255, 255, 255],
  [229, 234, 233],
  [222, 223, 218],
  [207, 227, 200],
  [168, 203, 224],
  [151, 163, 174],
];
/**
 * Names the positions in the palette, so both lists must keep the same order.
 */
const [ground, mainRoad, street, building, park, river, ink] = palette.keys();

/** Streets, houses and a river that go on from tile to tile, with "zoom/column/row" written in the corner. */
export function mapTile(body: string): Buffer {
  const { x, y, z } = readPlace(body);
  const label = `${z}/${x}/${y}`;
  // Column 10 of tile 2 is pixel 2 * 256 + 10 = 522 of the plane. The label is tested with the
  // tile's own pixels, so it sits in the same corner everywhere.
  return pngImage(tileSize, palette, (column, row) =>
    isOnLabel(label, column, row) ? ink : paintMap(x * tileSize + column, y * tileSize + row),
  );
}

function readPlace(body: string): Record<'x' | 'y' | 'z', number> {
  const { name, children } = parseXml(body);
  const number = (field: string) => {
    // A missing field counts as empty text, which fails the pattern and is reported like any other
    // wrong value.
    const text = children.find((child) => child.name === field)?.text ?? '';
    if (!/^-?\d+$/.test(text)) throw new FormatError(`${name}/${field}`, `"${text}" is no whole number`);
    return Number(text);
  };
  return { x: number('x'), y: number('y'), z: number('z') };
}

const block = 96;

/** The town is laid out in blocks, a little askew to the grid of the tiles. */
function paintMap(x: number, y: number): number {
  // A turn by about ten degrees: 0.985 and 0.174 are close to its cosine and sine.
  const along = x * 0.985 + y * 0.174;
  const across = y * 0.985 - x * 0.174;
  // Tested first, so the river runs over streets and houses. It swings by 300 pixels and repeats
  // every 1600; as 300 is less than half of that, rounding finds the right one. At x = 0, y = 1610
  // the distance is 10, which is water.
  if (Math.abs(y - 300 * Math.sin(x / 400) - Math.round(y / 1600) * 1600) < 14) return river;
  const [column, row] = [Math.floor(along / block), Math.floor(across / block)];
  // Thanks to floor these stay from 0 to below 96 for negative places too: along = -10 is column
  // -1, left 86.
  const [left, top] = [along - column * block, across - row * block];
  if (left < 7 || top < 7) return column % 4 === 0 && left < 7 ? mainRoad : street;
  if (scatter(column, row) < 0.12) return park;
  return isBuilding(column, row, left - 7, top - 7) ? building : ground;
}

function isBuilding(column: number, row: number, left: number, top: number): boolean {
  // The 89 pixels beside the street hold three plots each way.
  const [plotColumn, plotRow] = [Math.floor(left / 30), Math.floor(top / 30)];
  // The threefold numbers give each plot its own throw, and the half keeps it apart from the
  // throws for parks.
  const chance = scatter(column * 3 + plotColumn, row * 3 + plotRow + 0.5);
  const [width, height] = [10 + chance * 14, 24 - chance * 12];
  return chance > 0.45 && left % 30 > 5 && left % 30 < 5 + width && top % 30 > 4 && top % 30 < 4 + height;
}

/** The same number from 0 to 1 for the same place, as if thrown by dice. */
function scatter(x: number, y: number): number {
  const value = Math.sin(x * 127.1 + y * 311.7) * 43758.5453;
  return value - Math.floor(value);
}

/** Rows of three pixels, as bits, from top to bottom. */
const figures: Readonly<Record<string, readonly number[]>> = {
  0: [7, 5, 5, 5, 7],
  1: [2, 6, 2, 2, 7],
  2: [7, 1, 7, 4, 7],
  3: [7, 1, 7, 1, 7],
  4: [5, 5, 7, 1, 1],
  5: [7, 4, 7, 1, 7],
  6: [7, 4, 7, 5, 7],
  7: [7, 1, 1, 2, 2],
  8: [7, 5, 7, 5, 7],
  9: [7, 5, 7, 1, 7],
  '-': [0, 0, 7, 0, 0],
  '/': [1, 1, 2, 4, 4],
};
const figurePixel = 2;
const labelAt = 6;

function isOnLabel(label: string, x: number, y: number): boolean {
  // Each figure takes four columns, three drawn and one as gap, where 4 >> 3 is 0. At x = 8 the
  // column is 1, so the mask 2 picks the middle bit. Left of the label the index is negative and
  // no figure is found.
  const column = Math.floor((x - labelAt) / figurePixel);
  const row = Math.floor((y - labelAt) / figurePixel);
  const figure = figures[label[Math.floor(column / 4)]];
  return figure !== undefined && ((figure[row] ?? 0) & (4 >> (column % 4))) !== 0;
}
