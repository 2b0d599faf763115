/** Latitude and longitude as numbers or texts, or a JSON text of both. */
export type MapLocation = readonly unknown[] | string;

export interface Coordinates {
  readonly latitude: number;
  readonly longitude: number;
}

/** Records keep whole numbers of 1/100000 degree; nothing on earth lies beyond 1000 degrees. */
const recordUnit = 100_000;
const mostDegrees = 1000;

/** What can't be read is the place 0, 0. */
export function readLocation(location: MapLocation): Coordinates {
  const pair: unknown = typeof location === 'string' ? parseJson(location) : location;
  const [latitude, longitude] = Array.isArray(pair) ? pair.map(toDegrees) : [];
  return { latitude: latitude ?? 0, longitude: longitude ?? 0 };
}

function toDegrees(value: unknown): number {
  const number = Number(value) || 0;
  return Math.abs(number) > mostDegrees ? number / recordUnit : number;
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
