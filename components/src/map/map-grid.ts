/** The grid of the server's tiles: equidistant cylindrical, true to scale at 41.41 degrees. */
const earthRadius = 6_378_137;
const radian = Math.PI / 180;
const narrowing = Math.cos(41.41 * radian);

export const tileSize = 256;
export const highestZoom = 11;
const usualZoom = 6;
const resolutions = Array.from({ length: highestZoom + 1 }, (_, zoom) => 2 ** (highestZoom - zoom));

/** Metres to the east and to the north. */
export function toMetres(latitude: number, longitude: number): [number, number] {
  return [earthRadius * longitude * radian * narrowing, earthRadius * latitude * radian];
}

export function toDegrees(east: number, north: number): [latitude: number, longitude: number] {
  return [north / earthRadius / radian, east / earthRadius / radian / narrowing];
}

/** Pixels a metre. */
export function scaleOf(zoom: number): number {
  return 2 ** (zoom - highestZoom);
}

export function zoomOf(scale: number): number {
  return Math.log2(scale) + highestZoom;
}

export function readZoom(text?: string | number): number {
  const zoom = parseInt(String(text), 10);
  return Number.isNaN(zoom) ? usualZoom : Math.min(Math.max(zoom, 0), highestZoom);
}

/** What the server wants to know for a tile. */
export function tileRequest(x: number, y: number, z: number): string {
  const fields = { tileSize, x, y, z, resolutions: resolutions.join(',') };
  const elements = Object.entries(fields).map(([name, value]) => `<${name}>${value}</${name}>`);
  return `<LeafletMapProvider>${elements.join('')}</LeafletMapProvider>`;
}
