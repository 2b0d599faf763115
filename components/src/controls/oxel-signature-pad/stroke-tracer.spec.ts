import { StrokeTracer } from './stroke-tracer';

/** What each point adds; a point is written as "x,y" or "x,y,time". */
const trace = (points: string, ignoresSpeed = false) => {
  const tracer = new StrokeTracer(ignoresSpeed);
  return points.split(' ').map((point) => {
    const [x, y, time = 0] = point.split(',').map(Number);
    return tracer.add({ x, y, time });
  });
};

it('draws the segment between the two points before the newest', () => {
  const [first, second, third, fourth] = trace('0,0 10,0 20,0 30,0');
  expect([first, second]).toEqual([undefined, undefined]);
  expect(third![0]).toEqual({ x: 0, y: 0, radius: 1.5 });
  expect(fourth![0]).toMatchObject({ x: 10, y: 0 });
  expect(Math.max(...fourth!.map(({ x }) => x))).toBeLessThan(20);
});

it('takes the inner controls of a curve in crossed order', () => {
  const corner = trace('0,0 10,0 10,10')[2]!;
  const quarter = corner[corner.length / 4];
  // From (0, 0) to (10, 0), by (7.5, -2.5) first and by (5, 0) then.
  expect(quarter.x).toBeCloseTo(4.0234);
  expect(quarter.y).toBeCloseTo(-1.0547);
});

it('leaves no gap where a slow hand goes less than a pixel at a time', () => {
  const slow = trace('0,0 0.8,0 1.6,0 2.4,0 3.2,0').slice(2);
  expect(slow.map((drawn) => drawn![0]?.x)).toEqual([0, 0.8, 1.6]);
});

it('is thin where the hand was fast, and even where the speed does not count', () => {
  const widthAfter100Pixels = (milliseconds: number, ignoresSpeed = false) =>
    trace([0, 1, 2, 3].map((at) => `${at * 100},0,${at * milliseconds}`).join(' '), ignoresSpeed)[3]![0]
      .radius;
  expect(widthAfter100Pixels(1000)).toBeCloseTo(2.5 / 1.07);
  expect(widthAfter100Pixels(10)).toBe(0.5);
  expect(widthAfter100Pixels(10, true)).toBeCloseTo(2.5 / 1.28);
  expect(widthAfter100Pixels(0)).toBeCloseTo(2.5 / 1.28);
});

it('makes no loop where the pen stood still', () => {
  const circles = trace('50,50 50,50 50,50 50,50 60,50 70,50').flatMap((drawn) => drawn ?? []);
  expect(circles).not.toEqual([]);
  expect(circles.every(({ x, y }) => Math.round(x) >= 50 && Math.round(y) === 50)).toBe(true);
});
