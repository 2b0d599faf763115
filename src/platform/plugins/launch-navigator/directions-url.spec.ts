import { directionsUrl } from './directions-url';

const to = { destinationLat: 48.1, destinationLon: 11.5 };
const from = { startLat: 1.5, startLon: 2.5 };

it.each([
  [{ app: 'google_maps', ...to }, 'maps/dir/?api=1&destination=48.1,11.5&travelmode=driving'],
  [
    { app: 'google_maps', ...to, ...from, transportMode: 'walking' },
    'maps/dir/?api=1&destination=48.1,11.5&origin=1.5,2.5&travelmode=walking',
  ],
  [{ app: 'bing_maps', ...to }, 'maps/default.aspx?rtp=~pos.48.1_11.5&mode=D'],
  [{ app: 'bing_maps', ...to, ...from }, 'maps/default.aspx?rtp=pos.1.5_2.5~pos.48.1_11.5&mode=D'],
  [{ app: 'apple_maps', ...to }, '/?daddr=48.1,11.5&dirflg=d'],
  [{ app: 'apple_maps', ...to, ...from }, '/?saddr=1.5,2.5&daddr=48.1,11.5&dirflg=d'],
  [
    { app: 'apple_maps', ...to, destinationName: 'Weg 1, Köln & Süd' },
    '/?daddr=Weg%201%2C%20K%C3%B6ln%20%26%20S%C3%BCd&dirflg=d',
  ],
])('leads with %j to %s', (options, end) => {
  expect(directionsUrl(options)).toMatch(/^https:\/\/[\w.]+\//);
  expect(directionsUrl(options)?.endsWith(end)).toBe(true);
});

it('knows no page of other apps', () => expect(directionsUrl({ app: 'waze', ...to })).toBeNull());
