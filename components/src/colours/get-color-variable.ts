import { type ThemeColourVariant } from './theme-colour-names';

/** A name outside the theme gives a reference that resolves to nothing: the drawing keeps its own colour. */
export function getColorVariable(color?: string | null, variant?: ThemeColourVariant): string | undefined {
  if (!color) return undefined;
  return `var(--ion-color-${variant ? `${color}-${variant}` : color})`;
}
