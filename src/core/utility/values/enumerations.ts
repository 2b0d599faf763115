import { isPlainObject } from './type-tests';

/** The member names of a numeric enumeration, which also maps its numbers back to the names. */
export function getEnumKeys(enumeration: object): string[] {
  return Object.entries(enumeration)
    .filter(([, value]) => typeof value === 'number')
    .map(([key]) => key);
}

export function enumKeyOfValue(enumeration: unknown, value: unknown): string | null {
  if (!isPlainObject(enumeration)) return null;
  const isName = (key: string) => Number.isNaN(Number(key));
  return Object.keys(enumeration).find((key) => isName(key) && enumeration[key] === value) ?? null;
}
