import { expect, test } from './gallery';

test('oxel-map keeps a pin for each place and none of those before', async ({ gallery }) => {
  const map = await gallery.show('Day', 'oxel-map', { center: '' });
  const pins = map.locator('.pin');
  await expect(pins).toHaveCount(3);
  for (const locations of [
    [
      [52.1, 11],
      [52.2, 11.1],
    ],
    [[5210000, 1103000]],
    [],
  ]) {
    await map.evaluate((shown, locations) => void Object.assign(shown, { locations }), locations);
    await expect(pins).toHaveCount(locations.length);
    const frame = (await map.boundingBox())!;
    for (const pin of await pins.all()) {
      const box = (await pin.boundingBox())!;
      expect(box.x).toBeGreaterThanOrEqual(frame.x);
      expect(box.y).toBeGreaterThanOrEqual(frame.y);
      expect(box.y + box.height).toBeLessThanOrEqual(frame.y + frame.height + 1);
    }
  }
});

test('oxel-map follows its centre and tells where it was tapped', async ({ gallery }) => {
  const map = await gallery.show('Day', 'oxel-map', {
    locations: [],
    center: '[4800000, 1100000]',
    zoom: '8',
  });
  await expect(map.locator('.leaflet-tile-loaded').first()).toBeVisible();
  const tapMiddle = async () => {
    const { width, height } = (await map.boundingBox())!;
    await map.click({ position: { x: width / 2, y: height / 2 } });
    return (await gallery.told())[0]?.match(/[\d.]+/g)?.map((degrees) => Number(degrees).toFixed(1));
  };
  await expect.poll(tapMiddle).toEqual(['48.0', '11.0']);
  await map.evaluate((shown) => void Object.assign(shown, { center: '[52.5, 13.3]' }));
  await expect.poll(tapMiddle).toEqual(['52.5', '13.3']);
  await expect(map.locator('.pin')).toHaveCount(1);
});
