import { type SignaturePoint } from './signature';

export interface Circle {
  x: number;
  y: number;
  radius: number;
}

type Place = Pick<SignaturePoint, 'x' | 'y'>;

const thinnest = 0.5;
const thickest = 2.5;
export const dotSize = (thinnest + thickest) / 2;
/** Pixels a millisecond, where the speed isn't known or doesn't count. */
const usualSpeed = 0.4;
const shareOfNewestSpeed = 0.7;
const lengthSamples = 10;

/**
 * Turns the points of one stroke into a smooth line of circles: the faster it was drawn, the thinner they are.
 * A segment needs the point after its end, so the last one of a stroke is never drawn; the server's side draws
 * signatures the same way, and both must look alike.
 */
export class StrokeTracer {
  private recent: SignaturePoint[] = [];
  private speed = 0;
  private width = dotSize;

  constructor(private readonly ignoresSpeed: boolean) {}

  /** What the point adds to the line; nothing as long as there are too few for a segment. */
  add(point: SignaturePoint): Circle[] | undefined {
    this.recent.push(point);
    if (this.recent.length < 3) return undefined;
    if (this.recent.length === 3) this.recent.unshift(this.recent[0]);
    const [before, start, end, after] = this.recent;
    this.recent.shift();
    // The inner controls stand in crossed order, as on the server's side.
    const controls = [controlsAround(start, end, after)[0], controlsAround(before, start, end)[1]];
    const from = this.width;
    this.width = this.nextWidth(start, end);
    return circlesAlong([start, controls[0], controls[1], end], from, this.width);
  }

  private nextWidth(start: SignaturePoint, end: SignaturePoint): number {
    const elapsed = end.time - start.time;
    const speed = elapsed > 0 && !this.ignoresSpeed ? distance(start, end) / elapsed : usualSpeed;
    this.speed = shareOfNewestSpeed * speed + (1 - shareOfNewestSpeed) * this.speed;
    return Math.max(thickest / (this.speed + 1), thinnest);
  }
}

/** On the tangent of `b`, one towards `a` and one towards `c`, each as far away as its neighbour asks for. */
function controlsAround(a: Place, b: Place, c: Place): [Place, Place] {
  const [toA, toC] = [middle(a, b), middle(b, c)];
  const [lengthA, lengthC] = [distance(a, b), distance(b, c)];
  const share = lengthC / (lengthA + lengthC) || 0;
  const offset = {
    x: b.x - toC.x - (toA.x - toC.x) * share,
    y: b.y - toC.y - (toA.y - toC.y) * share,
  };
  return [moved(toA, offset), moved(toC, offset)];
}

function circlesAlong(curve: Place[], from: number, to: number): Circle[] {
  // At least one: a slow hand goes less than a pixel at a time.
  const steps = Math.max(1, 2 * Math.floor(lengthOf(curve)));
  return Array.from({ length: steps }, (_, index) => {
    const at = index / steps;
    return { ...placeOn(curve, at), radius: Math.min(from + at ** 3 * (to - from), thickest) };
  });
}

function lengthOf(curve: Place[]): number {
  const places = Array.from({ length: lengthSamples + 1 }, (_, index) =>
    placeOn(curve, index / lengthSamples),
  );
  return places.slice(1).reduce((sum, place, index) => sum + distance(places[index], place), 0);
}

function placeOn([start, first, second, end]: Place[], at: number): Place {
  const rest = 1 - at;
  const along = (axis: 'x' | 'y') =>
    rest ** 3 * start[axis] +
    3 * rest ** 2 * at * first[axis] +
    3 * rest * at ** 2 * second[axis] +
    at ** 3 * end[axis];
  return { x: along('x'), y: along('y') };
}

const distance = (one: Place, other: Place) => Math.hypot(one.x - other.x, one.y - other.y);

const middle = (one: Place, other: Place): Place => ({ x: (one.x + other.x) / 2, y: (one.y + other.y) / 2 });

const moved = (place: Place, by: Place): Place => ({ x: place.x + by.x, y: place.y + by.y });
