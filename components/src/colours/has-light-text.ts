import { type ColorStyle } from './get-event-color-style';
import { getColorVariable } from './get-color-variable';

const darkTexts = [
  'rgba(0,0,0,0.9)',
  ...['light', 'blank'].map((name) => getColorVariable(name, 'contrast')),
];

/** Light text on a colour of the server's is hard to read in the sun: it wants a darker ground of its own. */
export function hasLightText(style?: ColorStyle): boolean {
  return !!style && !darkTexts.includes(style.color);
}
