import { readLocation } from './map-location';

it.each([
  ['[4813743, 1157549]', 48.13743, 11.57549],
  [[48.1, 11.5], 48.1, 11.5],
  [['4800000', '11'], 48, 11],
  [[1000, -100001], 1000, -1.00001],
  [[48.1], 48.1, 0],
  [['north', null], 0, 0],
  ['center', 0, 0],
  ['{"lat":48}', 0, 0],
  ['null', 0, 0],
])('reads %j as %d, %d', (location, latitude, longitude) => {
  expect(readLocation(location)).toEqual({ latitude, longitude });
});
