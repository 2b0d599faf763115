/** Writes the values of theme/theme.json as custom properties, under the names that components use. */
import { readFileSync, writeFileSync } from 'node:fs';

const theme = JSON.parse(readFileSync(new URL('../theme/theme.json', import.meta.url), 'utf8'));
const target = new URL('../src/theme/variables.css', import.meta.url);

/**
 * "barHeight" becomes "bar-height".
 */
const kebab = (name) => name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);
/**
 * 8 becomes "8px", while 0 and texts such as "50%" stay as they are.
 */
const px = (value) => (typeof value === 'number' && value !== 0 ? `${value}px` : String(value));
/** Grows with the size of text that the user has set for the whole phone. */
const rem = (value) => `${value / 16}rem`;
/**
 * Takes "#" and six digits: "#1a2b3c" gives "26, 43, 60". The short form "#fff" would give NaN for
 * the last part.
 */
const rgb = (hex) => [1, 3, 5].map((at) => parseInt(hex.slice(at, at + 2), 16)).join(', ');
/**
 * Adds indentation and semicolons, so lines are handed over without them.
 */
const block = (selector, lines) => `${selector} {\n${lines.map((line) => `  ${line};\n`).join('')}}\n`;

/**
 * A colour without a shade or tint of its own uses its base for them. The "-rgb" forms hold bare
 * numbers, which a style can put into rgba() with an opacity of its own; both `base` and
 * `contrast` must therefore be in the form that `rgb` reads.
 */
function colour(name, { base, contrast, shade = base, tint = base }) {
  const at = `--ion-color-${name}`;
  return [
    `${at}: ${base}`,
    `${at}-rgb: ${rgb(base)}`,
    `${at}-contrast: ${contrast}`,
    `${at}-contrast-rgb: ${rgb(contrast)}`,
    `${at}-shade: ${shade}`,
    `${at}-tint: ${tint}`,
  ];
}

/** The kit reads `--ion-color-base` and its kin from a class; it ships classes for its own nine names only. */
function kitClass(name) {
  // From the property that the kit reads to the ending of the one that `colour` writes. The base
  // has no ending there, so "note" gives "--ion-color-base: var(--ion-color-note)".
  const parts = {
    base: '',
    'base-rgb': '-rgb',
    contrast: '-contrast',
    'contrast-rgb': '-contrast-rgb',
    shade: '-shade',
    tint: '-tint',
  };
  // The class refers to the properties of `:root` and does not repeat their values. With
  // `!important` it wins over ordinary declarations of the same properties on an element.
  return block(
    `.ion-color-${name}`,
    Object.entries(parts).map(
      ([part, from]) => `--ion-color-${part}: var(--ion-color-${name}${from}) !important`,
    ),
  );
}

/**
 * `use` is left out because each entry that remains is written as a hue with its shades.
 */
const palette = Object.entries(theme.palette).filter(([hue]) => hue !== 'use');
// The bar is a colour too: its size tells that it is one.
const { spacing: _spacing, item, content, bar, ...otherSizes } = theme.sizes;
/**
 * Under this name `kebab` makes it "--look-bar-height", and "--look-bar" stays free for the colour
 * that the toolbar background reads.
 */
const sizes = Object.entries({ ...otherSizes, barHeight: bar });
/** Plates hold their text closely. */
const growing = ['withTime', 'symbolOnly'];
/**
 * Where a text and a part share a name, the part wins, as it is spread last.
 */
const texts = { ...theme.type.texts, ...theme.type.parts };

const font = (weight, size, line) => `${weight} ${rem(size)} / ${rem(line)} ${theme.type.family}`;

/** The text types of `oxel-text`; a type without a condensed form of its own keeps its size. */
const textTypes = Object.entries(theme.type.texts).flatMap(([name, { size, line, weight, condensed }]) => [
  `--look-type-${name}: ${font(weight, size, line)}`,
  `--look-type-${name}-condensed: ${font(weight, ...(condensed ?? [size, line]))}`,
]);

/**
 * Within one block the later of two declarations of a name wins, so "--look-motion-fade" stands
 * after the durations taken from the theme. The names in `item` and `content` are written as they
 * stand and must be whole property names. `colors.dark` needs a shade of its own: the fallback in
 * `colour` does not reach the "--ion-text-color-rgb" line, which reads the theme directly.
 */
const root = [
  ...Object.entries(theme.colors).flatMap(([name, values]) => colour(name, values)),
  ...Object.entries(theme.kitClasses).flatMap(([name, values]) => colour(name, values)),
  ...palette.flatMap(([hue, shades]) =>
    Object.entries(shades).map(([shade, value]) => `--color-${hue}-${shade}: ${value}`),
  ),
  ...Object.entries(theme.status).flatMap(([number, { color, foreground }]) => [
    `--kvx-status-color-${number}: ${color}`,
    `--kvx-status-foreground-color-${number}: ${foreground}`,
  ]),
  ...Object.entries(theme.surfaces).map(([name, value]) => `--look-${kebab(name)}: ${value}`),
  ...Object.entries(theme.sizes.spacing).map(([step, value]) => `--size-${step}: ${px(value)}`),
  ...sizes.flatMap(([name, value]) =>
    typeof value === 'object'
      ? Object.entries(value).map(
          ([part, size]) =>
            `--look-${kebab(name)}-${kebab(part)}: ${growing.includes(part) ? rem(size) : px(size)}`,
        )
      : [`--look-${kebab(name)}: ${px(value)}`],
  ),
  ...Object.entries({ ...item, ...content }).map(([name, value]) => `${name}: ${value}`),
  ...Object.entries(texts).map(
    ([name, { size, line, weight }]) => `--look-text-${kebab(name)}: ${font(weight, size, line)}`,
  ),
  `--look-text-floating-bar-second: ${font(theme.type.weights.normal, ...theme.type.parts.floatingBar.second)}`,
  ...textTypes,
  ...Object.entries(theme.type.weights).map(([name, value]) => `--look-weight-${name}: ${value}`),
  ...Object.entries(theme.radii).map(([name, value]) => `--look-radius-${name}: ${px(value)}`),
  ...Object.entries(theme.elevations)
    .filter(([name]) => name !== 'rule')
    .map(([name, value]) => `--look-elevation-${name}: ${value}`),
  ...Object.entries(theme.motion)
    .filter(([, value]) => typeof value === 'number')
    .map(([name, value]) => `--look-motion-${kebab(name)}: ${value}ms`),
  `--look-motion-fade: ${theme.motion.move}ms`,
  `--look-ease: ${theme.motion.ease}`,
  `--ion-font-family: ${theme.type.family}`,
  '--ion-text-color: var(--ion-color-dark-shade)',
  `--ion-text-color-rgb: ${rgb(theme.colors.dark.shade)}`,
  '--ion-background-color: var(--look-paper)',
  '--ion-toolbar-background: var(--look-bar)',
  `--ion-toolbar-color: ${theme.kit.root['--ion-toolbar-color']}`,
  '--ion-border-color: var(--look-line)',
  '--ion-item-background: transparent',
  `--ion-backdrop-color: ${theme.kit.root['--ion-backdrop-color']}`,
];

/** Whoever asks the system for less motion gets places changed at once; short fades stay. */
const still = [
  ...['move', 'step', 'scanner', 'bar-delay'].map((name) => `--look-motion-${name}: 0ms`),
  `--look-motion-fade: ${theme.motion.open}ms`,
];

/**
 * A media query adds no weight to a selector, so the block for less motion must follow the first
 * `:root` to override it. A name listed for `kitClass` also needs its "--ion-color-" properties in
 * `root`, or its class refers to nothing.
 */
const css = [
  '/* Written by scripts/theme.mjs from theme/theme.json. */\n',
  block(':root', root),
  `@media (prefers-reduced-motion: reduce) {\n${block(':root', still)}}\n`,
  ...['note', 'blank', ...Object.keys(theme.kitClasses)].map(kitClass),
].join('\n');

// Replaces the whole file, so changes made there by hand are lost. Everything is computed before
// this, and a theme value that makes the script throw leaves the old file in place.
writeFileSync(target, css);
