export const themeColourNames = [
  'primary',
  'secondary',
  'tertiary',
  'success',
  'warning',
  'danger',
  'light',
  'medium',
  'dark',
  'note',
  'blank',
] as const;

export type ThemeColourName = (typeof themeColourNames)[number];

/** `contrast` reads on the colour, `shade` is its darker and `tint` its lighter form. */
export type ThemeColourVariant = 'contrast' | 'shade' | 'tint';
