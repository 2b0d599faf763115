/** Metres, litres and grams with their prefixes and powers, also in Cyrillic letters, and tons. */
const symbol = /^(?:[mcdkhмсдкг]?[mlgмлг][23²³]?|[tт])$/;

/** The same as words of most languages, and as Germans shorten them. */
const word = /^(?:kilo|gram|m[eè]te?r|lite?r|ltr|lfd?m|qm|cbm)/;

/** Whether there can be two and a half of it. The office writes its units as it likes; all others are counted in pieces. */
export function isMeasured(unit = ''): boolean {
  const text = unit.toLowerCase().replace(/[\s.]/g, '');
  return symbol.test(text) || word.test(text);
}
