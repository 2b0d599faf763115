/** What can be chosen: display texts and what each of them stands for. */
export type Datalist = Record<string, unknown>;

/** Which part of an option the typed text has to be; any other value means any part. */
export type MatchFrom = 'all' | 'start' | 'end';

export function hasOption(datalist: Datalist | undefined, text: string): boolean {
  return datalist !== undefined && Object.hasOwn(datalist, text);
}

/** What a typed text stands for: the value of the option it spells out, else the text itself. */
export function valueOfText(datalist: Datalist | undefined, text: string): unknown {
  return hasOption(datalist, text) ? datalist![text] : text;
}

export function matchingOptions(datalist: Datalist, text: string, matchFrom: MatchFrom): string[] {
  const wanted = text.toLocaleLowerCase();
  return Object.keys(datalist)
    .filter((option) => matches(option.toLocaleLowerCase(), wanted, matchFrom))
    .sort((one, other) => one.localeCompare(other));
}

function matches(option: string, wanted: string, matchFrom: MatchFrom): boolean {
  if (matchFrom === 'start') return option.startsWith(wanted);
  if (matchFrom === 'end') return option.endsWith(wanted);
  return option.includes(wanted);
}
