/**
 * Cuts the font down to the letters of everyday texts, so that the first page has little to load. Whatever else a text
 * needs comes from the whole font.
 */
import subsetFont from 'subset-font';
import { existsSync, mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { fileURLToPath } from 'node:url';

/** The unicode-range of these files in src/theme/fonts.css says the same. */
const everyday = `${charactersBetween(' ', '~')}ÄÖÜßäöü–•…`;

/** Phones draw without hints, and the look wants nothing but figures of one width. */
const options = {
  targetFormat: 'woff2',
  noHinting: true,
  keepFeatures: ['ccmp', 'kern', 'liga', 'mark', 'mkmk', 'tnum'],
};

const require = createRequire(import.meta.url);
const folder = fileURLToPath(new URL('../src/theme/fonts/', import.meta.url));
mkdirSync(folder, { recursive: true });

for (const weight of [400, 500, 600]) {
  const target = `${folder}fira-sans-everyday-${weight}.woff2`;
  if (isMade(target)) continue;
  const whole = require.resolve(`@fontsource/fira-sans/files/fira-sans-latin-${weight}-normal.woff2`);
  writeFileSync(target, await subsetFont(readFileSync(whole), everyday, options));
}

/** By this script as it is now. */
function isMade(target) {
  return existsSync(target) && statSync(target).mtimeMs > statSync(fileURLToPath(import.meta.url)).mtimeMs;
}

function charactersBetween(first, last) {
  const from = first.codePointAt(0);
  const count = last.codePointAt(0) - from + 1;
  return String.fromCodePoint(...Array.from({ length: count }, (_, at) => from + at));
}
