/** The defaults with what was really given: options that the workflow's editor left empty count as missing. */
export function overlayGiven<T extends object>(defaults: T, given: Partial<T> | null | undefined): T {
  const filled = Object.entries(given ?? {}).filter(
    ([, value]) => value !== null && value !== undefined && value !== '',
  );
  return { ...defaults, ...Object.fromEntries(filled) };
}
