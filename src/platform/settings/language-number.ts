/** The server's own codes. Chinese is written ZN there. */
const codes = new Map([
  ['DE', 0],
  ['EN', 1],
  ['FR', 2],
  ['IT', 3],
  ['ES', 4],
  ['PT', 5],
  ['DA', 6],
  ['CS', 7],
  ['NL', 8],
  ['PL', 9],
  ['ZN', 10],
  ['RO', 12],
  ['HU', 13],
  ['NO', 14],
  ['TR', 15],
  ['RU', 16],
]);

const english = 1;

export function languageNumberOf(languageTag: string): number {
  return 10 * (codes.get(languageTag.slice(0, 2).toUpperCase()) ?? english);
}
