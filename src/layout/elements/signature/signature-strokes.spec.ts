/*
 * Checks strokes on their way to text and back, and which of them count as a signature. Both
 * directions scale to the box, so the expected numbers follow from the extent of all strokes
 * together.
 */
import {
  canvasLineToString,
  defaultSignatureBox,
  isSignature,
  stringToCanvasLine,
} from './signature-strokes';

const stroke = (...points: [number, number][]) => ({
  color: 'black',
  points: points.map(([x, y], time) => ({ x, y, time })),
});
const box = defaultSignatureBox;
const complain = vi.fn();

// The two strokes span 440 by 200, so the factor is 0.5 and the point 230, 210 becomes 110, 100.
// Without any height, the width alone decides; a dot keeps the factor 1.
it.each([
  ['two strokes', [stroke([10, 10], [450, 60]), stroke([230, 210])], '0;0;220;25;-1;-1;110;100;'],
  ['a flat line, in the middle', [stroke([0, 5], [440, 5])], '0;50;220;50;'],
  ['a dot, in the middle', [stroke([7, 7], [7, 7])], '110;50;110;50;'],
  ['nothing', [], ''],
])('writes %s', (_what, strokes, text) => expect(canvasLineToString(strokes, box)).toBe(text));

// Each stroke is measured by itself. The slipping glove reaches 12 by 13 pixels, within the 15 of
// a tap; the last stroke is 16 high.
it.each([
  ['nothing', [], false],
  ['drops of rain all over the pad', [stroke([10, 10]), stroke([400, 80]), stroke([90, 150])], false],
  ['a tap of a glove that slips a little', [stroke([50, 50], [62, 60], [52, 47])], false],
  ['a dot and a stroke', [stroke([10, 10]), stroke([30, 40], [32, 56])], true],
])('takes %s for a signature or not', (_what, strokes, isSigned) =>
  expect(isSignature(strokes)).toBe(isSigned),
);

// The odd fractions provoke rounding errors at the edges, which must not lead to -1.
it('stays within the box, whatever the size of the signature', () => {
  for (let span = 1; span < 400; span++) {
    const text = canvasLineToString([stroke([0.1, 0.7], [0.1 + span, 0.7 + span / 3])], box);
    const [left, top, right, bottom] = text.split(';').map(Number);
    expect([left, right]).toEqual([0, 220]);
    expect(Math.min(top, 100 - bottom)).toBeGreaterThanOrEqual(0);
  }
});

// A repeated point is dropped, and a single number left at the end is passed over without
// complaint.
it.each([
  ['0;0;220;100;-1;-1;110;50;', [stroke([0, 0], [220, 100]), stroke([110, 50])]],
  ['0;0;0;0;220;100;', [stroke([0, 0], [220, 100])]],
  ['0;0;220;100;7', [stroke([0, 0], [220, 100])]],
  ['', []],
])('reads %j', (text, strokes) => {
  const untimed = strokes.map(({ color, points }) => ({
    color,
    points: points.map((p) => ({ ...p, time: 0 })),
  }));
  expect(stringToCanvasLine(text, box, complain)).toEqual(untimed);
  expect(complain).not.toHaveBeenCalled();
});

it('keeps what can be read of a damaged signature, and says so', () => {
  // The first stroke ends at the unreadable pair, so 5;5 is lost too, but the second is read in
  // full.
  const strokes = stringToCanvasLine('0;0;10;x;5;5;-1;-1;220;100;', box, complain);
  expect(strokes.map(({ points }) => points.length)).toEqual([1, 1]);
  expect(complain).toHaveBeenCalledTimes(1);
});

it('comes back as it was after being drawn on a pad of any size', () => {
  const text = '0;0;60;100;110;20;-1;-1;150;80;220;30;';
  const drawn = stringToCanvasLine(text, { width: 380, height: 173 }, complain);
  const [before, after] = [text, canvasLineToString(drawn, box)].map((written) =>
    written.split(';').map(Number),
  );
  expect(after).toHaveLength(before.length);
  // Coordinates are rounded down at both scalings, hence the tolerance of one.
  for (const [at, value] of before.entries()) expect(Math.abs(after[at] - value)).toBeLessThanOrEqual(1);
});
