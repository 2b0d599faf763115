import { getColorVariable } from './get-color-variable';

/**
 * What the page's colour classes give an element of the control kit; they end at a shadow root.
 * The kit puts `tint` under white text, which the theme's pale tints can't carry: it gets the shade.
 */
export function kitColorStyle(color?: string | null): Record<string, string> {
  if (!color) return {};
  return {
    '--ion-color-base': getColorVariable(color)!,
    '--ion-color-base-rgb': `var(--ion-color-${color}-rgb)`,
    '--ion-color-contrast': getColorVariable(color, 'contrast')!,
    '--ion-color-contrast-rgb': `var(--ion-color-${color}-contrast-rgb)`,
    '--ion-color-shade': getColorVariable(color, 'shade')!,
    '--ion-color-tint': getColorVariable(color, 'shade')!,
  };
}
