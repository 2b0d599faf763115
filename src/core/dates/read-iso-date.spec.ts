import { readIsoDate } from './read-iso-date';

it.each([
  ['2024-02-29', '2024-02-29T00:00:00.000Z'],
  ['0000-02-29', '0000-02-29T00:00:00.000Z'],
  ['2024-02-28T24:00Z', '2024-02-29T00:00:00.000Z'],
  ['2024-02-28T23:30-01:00', '2024-02-29T00:30:00.000Z'],
  ['2024-02-30', undefined],
  ['2023-02-29T10:00', undefined],
  ['2024-04-31T10:00Z', undefined],
  ['2024-13-01', undefined],
  ['2024-01-32 Jan', undefined],
  ['soon', undefined],
])('reads %s as %s', (text, expected) => expect(readIsoDate(text)?.toISOString()).toBe(expected));
