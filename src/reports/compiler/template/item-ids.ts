const germanLetters: Readonly<Record<string, string>> = {
  Ä: 'Ae',
  ä: 'ae',
  Ö: 'Oe',
  ö: 'oe',
  Ü: 'Ue',
  ü: 'ue',
  ß: 'ss',
};

/** The id of a template's item as a name that expressions can use. */
export function normalizeItemId(id: string): string {
  const name = id
    .replace(/[ÄäÖöÜüß]/g, (letter) => germanLetters[letter])
    .normalize('NFKD')
    .replace(/(?!_)[\p{P}\p{Z}\p{M}]/gu, '')
    .replace(/[^\w]/g, (unit) => `$${unit.charCodeAt(0)}`);
  return /^[A-Za-z_]/.test(name) ? name : `_${name}`;
}

/**
 * The names of all ids, each of which is another one's than that of any other id: "1.1" and "11" become "_11" and
 * "_11_2". Names that are taken from the start are given to none.
 */
export function uniqueItemIds(
  ids: Iterable<string>,
  taken: Iterable<string> = [],
): ReadonlyMap<string, string> {
  const used = new Set(taken);
  const names = new Map<string, string>();
  for (const id of ids) {
    if (names.has(id)) continue;
    const name = firstFree(normalizeItemId(id), used);
    used.add(name);
    names.set(id, name);
  }
  return names;
}

function firstFree(name: string, used: ReadonlySet<string>): string {
  if (!used.has(name)) return name;
  let number = 2;
  while (used.has(`${name}_${number}`)) number++;
  return `${name}_${number}`;
}
