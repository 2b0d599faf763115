import { LanguageNames, languages } from './languages';

/** What the language choice offers: code and label. A device that has no flags shows the names alone. */
export function languageLabels(): readonly (readonly [code: string, label: string])[] {
  return canShowFlags() ? [...LanguageNames] : languages.map(({ code, name }) => [code, name]);
}

/** A flag is written as two letters, which a font without flags draws beside each other. */
function canShowFlags(): boolean {
  const canvas = document.createElement('canvas').getContext('2d');
  if (!canvas) return false;
  const widthOf = (text: string) => canvas.measureText(text).width;
  return widthOf('🇩🇪') < 1.5 * widthOf('🇩');
}
