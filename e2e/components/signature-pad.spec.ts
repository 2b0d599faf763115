import type { Locator, Page } from '@playwright/test';
import { expect, test } from './gallery';

type Strokes = { color: string; points: { x: number; y: number; time: number }[] }[];
type Pad = HTMLElement & {
  getData(): Promise<Strokes>;
  setData(strokes: Strokes): Promise<void>;
  getCanvasElem(): Promise<HTMLCanvasElement>;
  getDimensions(): Promise<{ width: number; height: number }>;
};

/** @param strokes each as its points, "x,y x,y" */
async function sign(page: Page, pad: Locator, ...strokes: string[]): Promise<void> {
  await pad.scrollIntoViewIfNeeded();
  const { x, y } = (await pad.boundingBox())!;
  for (const stroke of strokes) {
    const [start, ...others] = stroke.split(' ').map((point) => point.split(',').map(Number));
    await page.mouse.move(x + start[0], y + start[1]);
    await page.mouse.down();
    for (const [right, down] of others) await page.mouse.move(x + right, y + down, { steps: 4 });
    await page.mouse.up();
  }
}

/** Where the ink reaches to, in CSS pixels. */
const inkEdges = (pad: Locator) =>
  pad.evaluate(async (shown: Pad) => {
    const canvas = await shown.getCanvasElem();
    const { data, width } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height);
    const places = [...data.keys()].filter((at) => at % 4 === 0 && data[at] < 128).map((at) => at / 4);
    const ratio = canvas.width / canvas.clientWidth;
    const across = places.map((at) => at % width);
    const down = places.map((at) => Math.floor(at / width));
    const edges = [across, down].flatMap((axis) => {
      const sorted = axis.toSorted((one, other) => one - other);
      return [sorted[0], sorted.at(-1)!];
    });
    return edges.map((edge) => Math.round(edge / ratio));
  });

test('shows a stored signature as it was drawn, on every screen', async ({ page, gallery }) => {
  await gallery.enter('Signature');
  for (const ratio of [1, 2, 3]) {
    await page.evaluate((ratio) => {
      Object.defineProperty(window, 'devicePixelRatio', { value: ratio, configurable: true });
      document.querySelector('oxel-exhibit oxel-signature-pad')!.outerHTML =
        '<oxel-signature-pad></oxel-signature-pad>';
    }, ratio);
    const pad = page.locator('oxel-signature-pad.hydrated');
    await sign(page, pad, '40,40 150,100 260,40', '60,120 240,120 245,125');
    const drawn = await inkEdges(pad);
    const size = await pad.evaluate((shown: Pad) => shown.getDimensions());
    expect(size.width / (await pad.evaluate((shown) => shown.clientWidth))).toBeCloseTo(ratio, 1);

    await pad.evaluate(async (shown: Pad) => {
      const stored = await shown.getData();
      const other = document.createElement('oxel-signature-pad') as Pad;
      shown.replaceWith(other);
      await customElements.whenDefined('oxel-signature-pad');
      await other.setData(
        stored.map(({ color, points }) => ({ color, points: points.map(({ x, y }) => ({ x, y, time: 0 })) })),
      );
    });
    expect(drawn[1]).toBeGreaterThan(200);
    for (const [at, edge] of (await inkEdges(pad)).entries())
      expect(Math.abs(edge - drawn[at])).toBeLessThan(3);
  }
});

test('tells the first mark and each stroke, and is signed again only when it was cleared', async ({
  page,
  gallery,
}) => {
  const pad = await gallery.show('Signature', 'oxel-signature-pad');
  const strokes = () => pad.evaluate(async (shown: Pad) => (await shown.getData()).length);
  expect(await strokes()).toBe(0);
  await sign(page, pad, '40,40', '60,60 90,400');
  expect((await gallery.told()).reverse()).toEqual([
    'isCleared true',
    'isCleared false',
    'strokeEnd null',
    'strokeEnd null',
  ]);

  await pad.evaluate(async (shown: Pad) => shown.setData(await shown.getData()));
  await sign(page, pad, '40,40');
  expect(await strokes()).toBe(2);
  await pad.evaluate((shown: Pad) => shown.setData([]));
  await sign(page, pad, '40,40');
  expect(await strokes()).toBe(1);

  await pad.evaluate((shown) => void Object.assign(shown, { readonlySignature: true }));
  await sign(page, pad, '80,40');
  await pad.evaluate((shown: Pad) => shown.setData([]));
  await sign(page, pad, '80,40');
  expect(await strokes()).toBe(0);
});

test('keeps the line of the finger apart from a hand on the glass', async ({ page, gallery }) => {
  const pad = await gallery.show('Signature', 'oxel-signature-pad');
  await pad.scrollIntoViewIfNeeded();
  const { x, y } = (await pad.boundingBox())!;
  const devTools = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: [right: number, down: number][]) =>
    devTools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: places.map(([right, down], id) => ({ id, x: x + right, y: y + down })),
    });
  await touch('touchStart', [40, 40]);
  await touch('touchStart', [40, 40], [200, 100]);
  for (const right of [60, 80, 100]) await touch('touchMove', [right, 40], [200, 100 + right / 20]);
  await touch('touchEnd');
  const drawnBy = () =>
    pad.evaluate(async (shown: Pad) =>
      (await shown.getData()).map(({ points }) => [
        ...new Set(points.map(({ y }) => (y < 70 ? 'finger' : 'hand'))),
      ]),
    );
  await expect.poll(drawnBy).toEqual([['finger'], ['hand']]);
});

test('waits in a closed group until it has a size', async ({ page, gallery }) => {
  await gallery.enter('Signature');
  await page.evaluate(() => {
    const group = document.createElement('details');
    const pad = document.createElement('oxel-signature-pad') as Pad;
    group.append(pad);
    document.querySelector('oxel-exhibit oxel-signature-pad')!.replaceWith(group);
    const line = [10, 20, 30, 40].map((x) => ({ x, y: 50, time: 0 }));
    void customElements
      .whenDefined('oxel-signature-pad')
      .then(() => pad.setData([{ color: 'black', points: line }]));
  });
  await page.locator('oxel-signature-pad.hydrated').waitFor({ state: 'attached' });
  await page.evaluate(
    () => (document.querySelector<HTMLDetailsElement>('oxel-exhibit .stage details')!.open = true),
  );
  const rightEdge = async () => (await inkEdges(page.locator('oxel-signature-pad')))[1];
  await expect.poll(rightEdge).toBe(31);
});

test('can be locked at any moment of its making', async ({ page, gallery }) => {
  const complaints: string[] = [];
  page.on('console', (message) => {
    if (message.type() === 'error') complaints.push(message.text());
  });
  await gallery.enter('Signature');
  await page.locator('oxel-signature-pad.hydrated').waitFor();
  await page.evaluate(async () => {
    const stage = document.querySelector('oxel-exhibit oxel-signature-pad')!.parentElement!;
    stage.replaceChildren();
    for (let moment = 0; moment < 20; moment++) {
      const pad = document.createElement('oxel-signature-pad') as Pad & { readonlySignature: boolean };
      stage.append(pad);
      for (let turn = 0; turn < moment; turn++) await Promise.resolve();
      pad.readonlySignature = true;
    }
  });
  await expect(page.locator('oxel-signature-pad.hydrated.closed')).toHaveCount(20);
  expect(complaints).toEqual([]);
});
