/**
 * Writes the drawings of the icons that the application's own screens and texts name, so that they show at once.
 * Every other icon of the set comes in one piece of its own when a workflow first names it.
 */
import { writeFileSync } from 'node:fs';
import * as icons from 'ionicons/icons';

const everyday = `
  add add-outline alert alert-circle alert-circle-outline archive arrow-back arrow-down-outline arrow-forward
  arrow-forward-outline arrow-up-outline barcode-outline barcode-sharp build-outline cafe cafe-outline
  calendar-outline call car car-outline
  caret-forward-outline checkmark checkmark-circle checkmark-circle-outline chevron-back chevron-back-outline
  chevron-down chevron-forward chevron-forward-outline close construct copy-outline create cube ellipsis-vertical
  ellipsis-vertical-outline eye-off-outline eye-outline flashlight funnel-outline hand-right-outline help-circle
  help-circle-outline home home-outline information-circle-outline list-outline location lock-closed-outline log-out-outline
  menu navigate-circle-outline pause pencil pencil-outline person-circle-outline pin pin-outline qr-code-sharp
  radio-button-off radio-button-on remove reorder-three-outline search settings settings-outline stopwatch-outline
  sync time time-outline timer-outline today-outline trash trash-outline warning warning-outline
`;

const target = new URL('../src/icons/everyday-icons.generated.ts', import.meta.url);

const camel = (name) => name.replace(/-(.)/g, (_, letter) => letter.toUpperCase());

const lines = everyday
  .trim()
  .split(/\s+/)
  .map((name) => {
    if (!(camel(name) in icons)) throw new Error(`The icon set has no "${name}".`);
    return `  '${name}': ${JSON.stringify(icons[camel(name)])},\n`;
  });

writeFileSync(target, `export const everydayIcons: Record<string, string> = {\n${lines.join('')}};\n`);
