import { isNumeric } from '../../../core/utility/values/numbers';

export interface SignaturePoint {
  /** In CSS pixels from the top left corner of the pad. */
  readonly x: number;
  readonly y: number;
  readonly time: number;
}

/** What a pad calls one stroke. */
export interface SignatureStroke {
  readonly color: string;
  readonly points: SignaturePoint[];
}

/**
 * A signature as reports and the server keep it: the coordinates of a stroke with a ";" behind each, the strokes parted
 * by -1;-1;. Two strokes read "0;0;10;5;-1;-1;20;30;".
 */
export type SignatureStrokeString = string;

export interface SignatureBox {
  readonly width: number;
  readonly height: number;
  /** Stays free at each side. */
  readonly margin?: number;
}

/** Every coordinate fits a byte: so the server takes them. */
export const defaultSignatureBox: SignatureBox = { width: 220, height: 100 };

const lineEndIndicator = '-1;-1;';

/** In CSS pixels. Up to here phones take what a finger does for a tap. */
const widestTap = 15;

/** Whether somebody has signed. A tap, a hand on the glass or a drop of rain leaves dots as well. */
export function isSignature(strokes: readonly SignatureStroke[]): boolean {
  return strokes.some(({ points }) => {
    const [, width] = extentOf(points.map(({ x }) => x));
    const [, height] = extentOf(points.map(({ y }) => y));
    return Math.max(width, height) > widestTap;
  });
}

/** The strokes as text, as large as the box lets them be. */
export function canvasLineToString(
  strokes: readonly SignatureStroke[],
  box: SignatureBox,
): SignatureStrokeString {
  return scaleSignature(strokes, box)
    .map(({ points }) => `${points.flatMap(({ x, y }) => [x, y]).join(';')};`)
    .join(lineEndIndicator);
}

/**
 * The strokes of a text, as large as the box lets them be.
 * @param complain is told of coordinates that are none; their stroke ends there
 */
export function stringToCanvasLine(
  text: SignatureStrokeString,
  box: SignatureBox,
  complain: (message: string) => void,
): SignatureStroke[] {
  const strokes = text
    .split(lineEndIndicator)
    .filter((stroke) => /[^;]/.test(stroke))
    .map((stroke) => ({ color: 'black', points: removeRedundantCoordinates(readPoints(stroke, complain)) }));
  return scaleSignature(strokes, box);
}

/** Fits the strokes into the middle of a box, in whole coordinates. */
export function scaleSignature(
  strokes: readonly SignatureStroke[],
  { width, height, margin = 0 }: SignatureBox,
): SignatureStroke[] {
  const points = strokes.flatMap((stroke) => stroke.points);
  const [left, spanX] = extentOf(points.map(({ x }) => x));
  const [top, spanY] = extentOf(points.map(({ y }) => y));
  const fitting = Math.min((width - 2 * margin) / spanX, (height - 2 * margin) / spanY);
  const factor = Number.isFinite(fitting) ? fitting : 1;
  const scale = (value: number, start: number, span: number, room: number) => {
    // What arithmetic leaves out at an edge would end up outside of the box, as -1 in place of 0.
    const scaled = Math.floor((value - start) * factor + (room - factor * span) / 2 + 1e-6);
    return Number.isFinite(scaled) ? scaled : 0;
  };
  return strokes.map(({ color, points }) => ({
    color,
    points: points.map(({ x, y }) => ({
      x: scale(x, left, spanX, width),
      y: scale(y, top, spanY, height),
      time: 0,
    })),
  }));
}

/** Without those that repeat the one before. */
export function removeRedundantCoordinates(points: readonly SignaturePoint[]): SignaturePoint[] {
  return points.filter(({ x, y }, at) => x !== points[at - 1]?.x || y !== points[at - 1]?.y);
}

function readPoints(stroke: string, complain: (message: string) => void): SignaturePoint[] {
  const values = stroke.split(';');
  const points: SignaturePoint[] = [];
  for (let at = 0; at + 1 < values.length; at += 2) {
    const pair = values.slice(at, at + 2);
    if (!pair.every(isNumeric)) {
      complain('Found invalid data in signature data');
      break;
    }
    const [x, y] = pair.map(Number);
    points.push({ x, y, time: 0 });
  }
  return points;
}

/** Where the values begin and how far they reach. */
function extentOf(values: readonly number[]): [start: number, span: number] {
  let [least, most] = [Infinity, -Infinity];
  for (const value of values) [least, most] = [Math.min(least, value), Math.max(most, value)];
  return [least, most - least];
}
