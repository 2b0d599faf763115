import { readZoom, scaleOf, tileRequest, tileSize, toDegrees, toMetres, zoomOf } from './map-grid';

it('finds the tile of a place', () => {
  const [east, north] = toMetres(48, 11);
  const tile = [east, -north].map((metres) => Math.floor((metres * scaleOf(8)) / tileSize));
  expect(tile).toEqual([448, -2610]);
  expect(zoomOf(scaleOf(8))).toBe(8);
  const [latitude, longitude] = toDegrees(east, north);
  expect([latitude, longitude].map((degrees) => degrees.toFixed(6))).toEqual(['48.000000', '11.000000']);
});

it.each([
  ['8', 8],
  ['7.9', 7],
  ['15', 11],
  ['-3', 0],
  ['near', 6],
  [undefined, 6],
])('takes the zoom %j for %d', (text, zoom) => {
  expect(readZoom(text)).toBe(zoom);
});

it('asks for a tile on one line', () => {
  expect(tileRequest(-3, 12, 4)).toBe(
    '<LeafletMapProvider><tileSize>256</tileSize><x>-3</x><y>12</y><z>4</z>' +
      '<resolutions>2048,1024,512,256,128,64,32,16,8,4,2,1</resolutions></LeafletMapProvider>',
  );
});
